/*
 * Starts the git module for one scope: it builds the workspaces with their view state store, then
 * gives them and the git readings to the handlers that answer calls.
 */
import { Effect } from "effect"
import { GitError, gitModule } from "#shared/desktop/modules/index.ts"
import { LoginShell } from "../../work/login-shell/index.ts"
import { defineOskaModuleHost, makeWorkspaces, type ModuleScope } from "../modules/index.ts"
import { makeGit } from "./makeGit.ts"
import { gitRpcs } from "./rpc.ts"
import { makeGitViewStateStore } from "./view-state/makeGitViewStateStore.ts"

/** What git knows of the folder that a session works in. */
export const gitHost = defineOskaModuleHost({
  module: gitModule,
  start: Effect.fnUntraced(function* (scope: ModuleScope<typeof gitModule>) {
    // Passed on as the function it is and not called here, so it is up to makeRunGit when the
    // environment is asked for.
    const { environment } = yield* LoginShell
    const workspaces = yield* makeWorkspaces(scope, {
      makeStore: makeGitViewStateStore,
      failures: {
        unavailable: new GitError({ code: "workspace_unavailable" }),
        changed: new GitError({ code: "workspace_changed" })
      }
    })
    return { rpc: yield* gitRpcs(makeGit(environment), workspaces) }
  })
})
