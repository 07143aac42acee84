/*
 * Starts the host side of the git module: git runs with the environment that the login shell
 * supplies, the workspaces come from the module's scope, and the rpc handlers are built on both.
 */
import { Effect } from "effect"
import { gitModule } from "#shared/desktop/modules/index.ts"
import { LoginShell } from "../login-shell/index.ts"
import { defineOskaModuleHost, type ModuleScope } from "../modules/index.ts"
import { makeGit } from "./makeGit.ts"
import { makeWorkspaces } from "./makeWorkspaces.ts"
import { gitRpcs } from "./rpc.ts"

/** What git knows of the folder that a session works in. */
export const gitHost = defineOskaModuleHost({
  module: gitModule,
  start: Effect.fnUntraced(function* (scope: ModuleScope<typeof gitModule>) {
    const { environment } = yield* LoginShell
    return { rpc: yield* gitRpcs(makeGit(environment), yield* makeWorkspaces(scope)) }
  })
})
