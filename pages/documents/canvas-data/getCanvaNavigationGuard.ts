export interface OpenCanvaEditor {
  readonly isDraftGenerating: boolean
  readonly hasFolderEditor: boolean
  /** Exports name the saved version: what is typed has to be in it. */
  readonly isExportByIdentifierEnabled: boolean
  /** Resolves to false where the person wants to stay. */
  readonly prepareFolderEditor: () => Promise<boolean>
  readonly flushSave: () => Promise<unknown>
}

/** What has to happen before a document is left, if anything. */
export function getCanvaNavigationGuard({
  isDraftGenerating,
  hasFolderEditor,
  isExportByIdentifierEnabled,
  prepareFolderEditor,
  flushSave
}: OpenCanvaEditor): (() => Promise<boolean>) | undefined {
  if (isDraftGenerating) return undefined
  if (hasFolderEditor) return prepareFolderEditor
  if (!isExportByIdentifierEnabled) return undefined
  return async () => {
    await flushSave()
    return true
  }
}
