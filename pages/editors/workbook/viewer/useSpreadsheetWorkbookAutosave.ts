import { useEffect, useState, useSyncExternalStore } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { SpreadsheetFile } from "../reading/SpreadsheetFile.ts"
import { openAutosave, showAutosave, type WorkbookDocument } from "../saving/openAutosave.ts"
import { type AutosaveState, SpreadsheetAutosave } from "../saving/SpreadsheetAutosave.ts"
import { useSaveFeedback } from "./useSaveFeedback.ts"

/** Edits that are in the grid, and in no file yet. */
export interface PendingEdits extends Pick<
  SpreadsheetAutosave,
  "subscribe" | "hasUnsaved" | "hasOldTotals" | "getTypedAt" | "forgetDropped"
> {
  /** Nobody could save some of them: they are only shown, to copy. */
  readonly hasDropped: () => boolean
  /** Tells whether the document has all the others. */
  readonly flush: () => Promise<boolean>
}

export interface SpreadsheetSaving extends WorkbookDocument {
  /** Whoever waits for the document waits for them, too. Null once the editor is gone. */
  readonly onPendingEdits: (pending: PendingEdits | null) => void
}

interface WorkbookAutosave extends AutosaveState {
  readonly autosave: SpreadsheetAutosave
  readonly setWriting: (isWriting: boolean) => void
}

/** Saves the edits of a workbook, and tells which one the grid has to show. */
export function useSpreadsheetWorkbookAutosave(
  file: SpreadsheetFile,
  saving: SpreadsheetSaving | null,
  showToasts: boolean
): WorkbookAutosave {
  const onReport = useSaveFeedback(showToasts)
  const [autosave] = useState(() =>
    saving
      ? openAutosave(file, saving, onReport)
      : new SpreadsheetAutosave(file, { keep() {}, persist: async () => null, onReport })
  )
  const state = useSyncExternalStore(autosave.subscribe, autosave.getState)
  const [isWriting, setWriting] = useState(false)
  const show = useSivoStableCallback(() => (saving ? showAutosave(autosave, saving) : undefined))
  useEffect(() => {
    autosave.open()
    return show()
  }, [autosave, show])
  useEffect(() => {
    if (saving) autosave.serve({ keep: saving.keep, persist: saving.persist, onReport })
  }, [autosave, saving, onReport])
  useEffect(() => autosave.follow(file, isWriting), [autosave, file, isWriting])
  const onPendingEdits = saving?.onPendingEdits
  useEffect(() => {
    const { subscribe, hasUnsaved, hasOldTotals, getTypedAt, forgetDropped } = autosave
    onPendingEdits?.({
      subscribe,
      hasUnsaved,
      hasOldTotals,
      hasDropped: () => autosave.getState().dropped !== "",
      getTypedAt,
      flush: autosave.settle,
      forgetDropped
    })
    return () => onPendingEdits?.(null)
  }, [autosave, onPendingEdits])
  return { ...state, autosave, setWriting }
}
