/*
 * Passes a panel request to the opener of the module that owns the panel, if it has one. Both
 * methods go through askOpener, which looks at the module's definition, turns the session id into
 * a scope, and lets resolveScopeContext hand over the connections. None means that no opener took
 * the request, so a caller can fall back to its own way.
 */
import { Effect, Option } from "effect"
import { oskaModuleScopeFromHostId } from "#shared/desktop/modules/index.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import type { ModuleConnections, OskaModuleHostDefinition } from "../OskaModuleHost.ts"
import type { PanelDispatch } from "../panelOpening.ts"
import type { ResolveScopeContext } from "../scopes/resolveScopeContext.ts"

/** Lets modules open their own panels, and say before what that is about. */
export function makePanelDispatch(
  moduleById: ReadonlyMap<string, OskaModuleHostDefinition>,
  resolveScopeContext: ResolveScopeContext
): PanelDispatch {
  /** None where the module has no opener. */
  const askOpener = <Answer>(
    moduleId: string,
    codeSessionId: string,
    ask: (
      opener: NonNullable<ModuleConnections["panelOpener"]>
    ) => Effect.Effect<Answer, OskaModuleAgentToolError>
  ): Effect.Effect<Option.Option<Answer>, OskaModuleAgentToolError> => {
    // Checked first, so a module without an opener gives None even when the session id is no valid
    // scope.
    if (!moduleById.get(moduleId)?.panels?.opener) return Effect.succeedNone
    const scope = oskaModuleScopeFromHostId(codeSessionId)
    const what = `Module "${moduleId}" panel opener`
    if (!scope) {
      const message = `${what} is unavailable for invalid scope`
      return Effect.fail(new OskaModuleAgentToolError({ code: "unavailable", message }))
    }
    return resolveScopeContext(
      { moduleId, scope },
      { code: "unavailable", what },
      ({ panelOpener }) => (panelOpener ? Effect.asSome(ask(panelOpener)) : Effect.succeedNone)
    )
  }

  return {
    open: (moduleId, context) =>
      askOpener(moduleId, context.codeSessionId, (opener) => opener.open(context)),
    // A missing opener and an opener without resolvePermission both end as an empty object; an
    // error from askOpener still fails.
    resolvePermission: (moduleId, { codeSessionId, input }) =>
      askOpener(moduleId, codeSessionId, (opener) =>
        Effect.succeed(opener.resolvePermission?.(input) ?? {})
      ).pipe(Effect.map(Option.getOrElse(() => ({}))))
  }
}
