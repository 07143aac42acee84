/*
 * Returns a function that deletes an entry, with a confirmation first if files would go with it.
 */
import { nameOfPath } from "#shared/desktop/links/index.ts"
import { useSivoConfirmDialog, useSivoStableCallback } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { EditorEntry } from "../EditorFile.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"

/** Text would be lost with a file: only directories without any go at once. */
export function useAskToDelete(tree: DirectoryTreeModel): (entry: EditorEntry) => void {
  const t = useTranslations("DirectoryEditor")
  const { confirm } = useSivoConfirmDialog()
  const deleteEntry = useSivoStableCallback(tree.deleteEntry)
  return (entry) => {
    // Checked before anything opens, so no dialog appears for an entry that has to stay.
    if (!tree.canDelete(entry)) return
    if (!tree.holdsFiles(entry)) {
      deleteEntry(entry)
      return
    }
    const name = nameOfPath(entry.path)
    // Nothing is deleted here yet: that waits for the click on the dialog's button.
    confirm({
      title: t(entry.entryType === "file" ? "delete_file" : "delete_folder", { name }),
      confirm: { label: t("delete"), isDestructive: true, onClick: () => deleteEntry(entry) }
    })
  }
}
