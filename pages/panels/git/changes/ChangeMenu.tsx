/*
 * Builds the menu for one changed file. The shared item handlers are made for its path, as a
 * directory when that ends in a slash, and then fitted to the kind of change: a deleted file keeps
 * just its absolute path, the others can also get a way to open the file.
 */
import { gitModule, type GitChange } from "#shared/desktop/modules/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useOskaModule, usePanel } from "../../dock/index.ts"
import { workspaceItemHandlers, WorkspaceItemMenu } from "../../workspace-files/index.ts"
import { isFolderEntry } from "./changeFolders.ts"

export interface ChangeMenuProps {
  readonly workspaceKey: string
  /** Of the session, from the repository's root. */
  readonly folder: string
  readonly change: GitChange
}

/** What can be done with a changed file. With one that is gone, little. */
export function ChangeMenu({ workspaceKey, folder, change }: ChangeMenuProps) {
  const { rpc, t } = useOskaModule(gitModule)
  const { openUri } = usePanel().actions
  const { path, kind } = change
  const target = { workspaceKey, path }
  const item = workspaceItemHandlers(rpc, target, isFolderEntry(change) ? "directory" : "file")
  const openFile = async () => {
    const found = await rpc.command("WorkspaceItemPath", target).catch(() => null)
    // Two failures are told apart: a call that throws or is refused says that it failed, while an
    // answer without a value says that the item is missing.
    if (found?.ok && found.value) openUri(found.value.url.href)
    else toast.error(t(found?.ok ? "context_menu_missing" : "context_menu_failed", { name: path }))
  }
  // Folders and files outside the session's folder get no openFile handler.
  const isOpenable = path.startsWith(folder) && !isFolderEntry(change)
  return (
    <WorkspaceItemMenu
      t={t}
      path={path}
      handlers={
        kind === "deleted"
          ? { absolutePath: () => item.absolutePath() }
          : { ...item, openFile: isOpenable ? () => void openFile() : undefined }
      }
    />
  )
}
