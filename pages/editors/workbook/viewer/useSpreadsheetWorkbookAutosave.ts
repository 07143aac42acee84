import { useEffect, useRef, useState } from "react"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { MountedSpreadsheet } from "../mount/mountSpreadsheet.ts"
import { listEdits } from "../saving/listEdits.ts"
import {
  SpreadsheetAutosave,
  type SpreadsheetAutosaveServices
} from "../saving/SpreadsheetAutosave.ts"
import type { SpreadsheetFile } from "./SpreadsheetFile.ts"
import { useSaveFeedback } from "./useSaveFeedback.ts"

/** Edits that are in the grid, and in no file yet. */
export interface PendingEdits extends Pick<
  SpreadsheetAutosave,
  "subscribe" | "hasUnsaved" | "flush"
> {
  /** Nobody could save some of them: they are only shown, to copy. */
  readonly hasDropped: () => boolean
}

export interface SpreadsheetSaving {
  /** Takes the changed workbook over. `edited` is the one that it was made of. */
  readonly persist: (folder: CanvasFolder, edited: CanvasFolder) => void
  /** Whoever waits for the document waits for them, too. Null once the editor is gone and all is persisted. */
  readonly onPendingEdits: (pending: PendingEdits | null) => void
}

/** Saves the edits of a workbook, and tells which one the grid has to show. */
export function useSpreadsheetWorkbookAutosave(
  file: SpreadsheetFile,
  saving: SpreadsheetSaving | null
) {
  const [shown, setShown] = useState(file)
  /** Edits that nobody could save, to copy. */
  const [dropped, setDropped] = useState("")
  const mountedRef = useRef<MountedSpreadsheet | null>(null)
  const onReport = useSaveFeedback()
  const persist = useSivoStableCallback((folder: CanvasFolder, edited: CanvasFolder) =>
    saving?.persist(folder, edited)
  )
  const onRollback = useSivoStableCallback(
    (...[changes, persisted]: Parameters<SpreadsheetAutosaveServices["onRollback"]>) => {
      const mounted = mountedRef.current
      if (mounted) setDropped(listEdits(changes, mounted.patchSource))
      setShown((before) => ({ ...before, ...persisted }))
    }
  )
  const onPendingEdits = saving?.onPendingEdits
  const [autosave] = useState(
    () => new SpreadsheetAutosave(file, { persist, onReport, onRollback })
  )
  const hasDropped = useSivoStableCallback(() => dropped !== "")
  useEffect(() => {
    const { subscribe, hasUnsaved } = autosave
    onPendingEdits?.({ subscribe, hasUnsaved, hasDropped, flush: () => autosave.flush() })
    return () => onPendingEdits?.(null)
  }, [autosave, hasDropped, onPendingEdits])
  useEffect(() => {
    if (!autosave.isOther(file)) return undefined
    let isCurrent = true
    const showOther = async (): Promise<void> => {
      // What was typed into the one before belongs to that.
      await autosave.flush()
      if (!isCurrent) return
      autosave.show(file)
      setShown(file)
    }
    void showOther()
    return () => {
      isCurrent = false
    }
  }, [autosave, file])
  return { autosave, shown, mountedRef, dropped, forgetDropped: () => setDropped("") }
}
