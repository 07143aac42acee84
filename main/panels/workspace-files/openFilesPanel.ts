/*
 * Answers an agent's request for the files panel: the input is decoded, the file is found and
 * revealed in the tree, and only then are the tabs asked to open. Failures up to that point become
 * refusals with a code and a sentence that the agent can read.
 */
import { Effect, Schema } from "effect"
import { localFileLinkHref } from "#shared/desktop/links/index.ts"
import { FilesError, filesModule, type FilePanelInput } from "#shared/desktop/modules/index.ts"
import {
  OskaModuleAgentToolError,
  type AskForTabs,
  type PanelOpenContext,
  type PanelOpenOutcome
} from "../modules/index.ts"
import { revealFile, type FilesWorkspaces } from "./rpc.ts"

/** What the agent says to open a file. Without a path, the tree opens alone. */
export const FilesPanelRequest = Schema.Struct({
  path: Schema.optionalKey(
    Schema.String.annotate({
      description: "The file to show: absolute, or from the working directory. May end with :LINE."
    })
  )
})
const decodeRequest = Schema.decodeUnknownEffect(FilesPanelRequest)

/**
 * Codes without an entry get the general sentence in toRefusal.
 */
const messages: Partial<Record<FilesError["code"], string>> = {
  not_found: "There is no such file in the working directory",
  outside_workspace: "Only files of the working directory can be opened, and no folders",
  session_unavailable: "The session has no working directory on this machine"
}

/** Opens a file of the workspace beside the agent's conversation. */
export const openFilesPanel = Effect.fnUntraced(function* (
  workspaces: FilesWorkspaces,
  ask: AskForTabs,
  { codeSessionId, panelId, input, focus, placement }: PanelOpenContext
): Effect.fn.Return<PanelOpenOutcome, OskaModuleAgentToolError> {
  // Null or absent input counts as a request without a path, which opens the tree alone.
  const { path } = yield* Effect.mapError(decodeRequest(input ?? {}), () =>
    refusal("invalid_params", 'The input of the panel "files" is { "path": "FILE" }')
  )
  // Done before asking for a tab, so a wrong path is refused without opening a panel.
  const file =
    path === undefined ? null : yield* Effect.mapError(findFile(workspaces, path), toRefusal)
  const { instanceId } = yield* ask("open", {
    moduleId: filesModule.id,
    panelId,
    codeSessionId,
    focus,
    input: { file } satisfies FilePanelInput,
    ...(placement && { placement })
  })
  // The path reported is the one found in the workspace, with links resolved, which can differ
  // from what the agent wrote.
  return { target: "app", instanceId, ...(file && { metadata: { path: file.path } }) }
})

const findFile = Effect.fnUntraced(function* (workspaces: FilesWorkspaces, path: string) {
  // The folder is needed to make a link from a relative path, so that paths and clicked links
  // share the same lookup.
  const { folder } = yield* workspaces.get
  const url = URL.parse(localFileLinkHref(path, folder) ?? "")
  if (!url) return yield* new FilesError({ code: "invalid_path" })
  // This also changes the view state, so the tree shows the file even if the tab is then not
  // opened.
  const { workspaceKey, path: found } = yield* revealFile(workspaces, url)
  return { workspaceKey, path: found }
})

const refusal = (code: string, message: string) => new OskaModuleAgentToolError({ code, message })

const toRefusal = ({ code }: FilesError) =>
  refusal(code, messages[code] ?? "The file cannot be opened")
