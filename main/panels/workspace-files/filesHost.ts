/*
 * Starts the files module for a scope. The workspaces are made first, because the RPC handlers and
 * the panel opener work on that same object: what the opener reveals lands in the view state that
 * pages follow.
 */
import { Effect } from "effect"
import { FilesError, filesModule } from "#shared/desktop/modules/index.ts"
import { defineOskaModuleHost, makeAskForTabs, makeWorkspaces } from "../modules/index.ts"
import { fileLinkResolver } from "./links/fileLinkResolver.ts"
import { FilesPanelRequest, openFilesPanel } from "./openFilesPanel.ts"
import { filesRpcs } from "./rpc.ts"
import { makeFilesViewStateStore } from "./view-state/makeFilesViewStateStore.ts"

/** The folder that a session works in: its tree, its files and their search. */
export const filesHost = defineOskaModuleHost({
  module: filesModule,
  panels: { opener: { input: FilesPanelRequest } },
  // Resolvers get the scope alone, so they can answer without the workspaces made in start.
  commandResolvers: (scope) => [fileLinkResolver(scope)],
  start: Effect.fnUntraced(function* (scope) {
    const workspaces = yield* makeWorkspaces(scope, {
      makeStore: makeFilesViewStateStore,
      failures: {
        unavailable: new FilesError({ code: "session_unavailable" }),
        changed: new FilesError({ code: "workspace_changed" })
      }
    })
    // Obtained once here, then reused for each panel that is opened.
    const ask = yield* makeAskForTabs
    return {
      rpc: yield* filesRpcs(workspaces),
      panelOpener: { open: (context) => openFilesPanel(workspaces, ask, context) }
    }
  })
})
