import { useEffect, useRef, useState } from "react"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { MountedSpreadsheet } from "../mount/mountSpreadsheet.ts"
import { listEdits } from "../saving/listEdits.ts"
import {
  SpreadsheetAutosave,
  type SpreadsheetAutosaveServices,
  type UnsavedEdits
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

/** Where edits wait that an ending page could not save. */
export interface KeptEdits {
  readonly read: () => Promise<UnsavedEdits | null>
  readonly write: (edits: UnsavedEdits | null) => void
}

export interface SpreadsheetSaving {
  /** Null where nothing may stay on this machine. */
  readonly kept: KeptEdits | null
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
  const kept = saving?.kept ?? null
  /** That of the workbook whose edits are being saved. */
  const keptRef = useRef(kept)
  const keep = useSivoStableCallback((edits: UnsavedEdits | null) => keptRef.current?.write(edits))
  const [autosave] = useState(
    () => new SpreadsheetAutosave(file, { persist, keep, onReport, onRollback })
  )
  useEffect(() => {
    let isCurrent = true
    const restore = async (): Promise<void> => {
      const edits = await kept?.read()
      if (!edits || !isCurrent || autosave.hasUnsaved()) return
      if (await autosave.restore(edits)) {
        setShown((before) => ({ ...before, ...autosave.persisted }))
      }
    }
    void restore()
    return () => {
      isCurrent = false
    }
  }, [autosave, kept])
  const hasDropped = useSivoStableCallback(() => dropped !== "")
  useEffect(() => {
    const { subscribe, hasUnsaved } = autosave
    onPendingEdits?.({ subscribe, hasUnsaved, hasDropped, flush: () => autosave.settle() })
    return () => onPendingEdits?.(null)
  }, [autosave, hasDropped, onPendingEdits])
  useEffect(() => {
    if (!autosave.isOther(file)) return undefined
    let isCurrent = true
    const showOther = async (): Promise<void> => {
      // What was typed into the one before belongs to that.
      if (!(await autosave.settle()) || !isCurrent) return
      autosave.show(file)
      keptRef.current = kept
      setShown(file)
    }
    void showOther()
    return () => {
      isCurrent = false
    }
  }, [autosave, file, kept])
  return { autosave, shown, mountedRef, dropped, forgetDropped: () => setDropped("") }
}
