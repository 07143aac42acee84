import type { EditorId } from "#shared/desktop/links/index.ts"
import type { FilesError, WorkspaceItemRpcs } from "#shared/desktop/modules/index.ts"
import type { CommandResult, RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type { OpenOutcome } from "./openInEditor.ts"

/** Names a session's folder by its key, and an item in it. */
export interface WorkspaceItemTarget {
  readonly workspaceKey: string
  readonly path: string
}

/** What the host of every module that shows items does with one of them. Editors open files only. */
export function workspaceItemHandlers(
  rpc: RpcRuntime<typeof WorkspaceItemRpcs>,
  target: WorkspaceItemTarget,
  kind: "file" | "directory"
) {
  const handlers = {
    async absolutePath() {
      const result = await rpc.command("WorkspaceItemPath", target)
      if (!result.ok) throw result.error
      return result.value?.path ?? null
    },
    openWithDefaultApp: async () => outcomeOf(await rpc.command("OpenWorkspaceItem", target)),
    reveal: async () => (await rpc.command("RevealWorkspaceItem", target)).ok
  }
  if (kind === "directory") return handlers
  return {
    ...handlers,
    async installedEditors() {
      const result = await rpc.command("InstalledEditors")
      return result.ok ? result.value : []
    },
    openInEditor: async (editor: EditorId) =>
      outcomeOf(await rpc.command("OpenWorkspaceItemInEditor", { ...target, editor }))
  }
}

const outcomeOf = (result: CommandResult<OpenOutcome, FilesError>): OpenOutcome =>
  result.ok ? result.value : "failed"
