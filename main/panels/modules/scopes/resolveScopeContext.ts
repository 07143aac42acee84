/*
 * Runs work on a module's connections by way of runInScope, which starts the module if it is not
 * running yet. When the scope is unavailable, the failure becomes a tool error with the caller's
 * code; what else the work fails with passes through unchanged. If what is "The panel" and the
 * session is gone, the agent reads "The panel is unavailable: The session has ended".
 */
import { Effect } from "effect"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import type { ModuleConnections } from "../OskaModuleHost.ts"
import { ModuleScopeUnavailable, type ModuleScopeKey, type ModuleScopes } from "./ModuleScopes.ts"

export type ResolveScopeContext = ReturnType<typeof makeResolveScopeContext>

/** Works for the agent with what a module offers in a scope. The agent reads why that is not possible. */
export const makeResolveScopeContext =
  (scopes: ModuleScopes) =>
  <Value, Failure>(
    key: ModuleScopeKey,
    { code, what }: { readonly code: string; readonly what: string },
    use: (connections: ModuleConnections) => Effect.Effect<Value, Failure>
  ): Effect.Effect<Value, Failure | OskaModuleAgentToolError> =>
    Effect.mapError(
      scopes.runInScope(key, ({ connections }) => use(connections)),
      (failure) =>
        failure instanceof ModuleScopeUnavailable
          ? new OskaModuleAgentToolError({
              code,
              message: `${what} is unavailable: ${failure.message}`
            })
          : failure
    )
