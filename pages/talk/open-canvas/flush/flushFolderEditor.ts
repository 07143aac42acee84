import type { FolderEditor } from "./canvaEditors.ts"

/** Saves what an editor holds. True when nothing unsaved is left in it. */
export async function flushFolderEditor({ type, controller }: FolderEditor): Promise<boolean> {
  if (!controller?.isDirty()) return true
  if (type !== "presentation") return controller.flush()
  return (await controller.flush()).status === "saved"
}
