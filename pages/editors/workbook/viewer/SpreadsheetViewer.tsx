/*
 * Loads the version of a workbook that the autosave hook says to show, and draws a loader, a
 * refusal or the grid. The inner component mounts the grid in an effect once its element has a
 * layout, and ends it when the effect is cleaned up. Changes go from the grid's listener into the
 * autosave, and an edit that can't be recorded is undone. The mounted grid is also handed up into
 * `mountedRef`, which belongs to the autosave hook, and is taken out again before it ends.
 */
import { type ReactNode, useEffect, useRef, useState } from "react"
import { formatCellReference } from "#engines/spreadsheet/index.ts"
import {
  copyTextToClipboard,
  SivoAlert,
  SivoButton,
  SivoLoaderCentered,
  useIsDark,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { getNumberLocale } from "../grid/numberLocale.ts"
import { waitForContainerLayout } from "../grid/waitForContainerLayout.ts"
import {
  type GridPosition,
  type MountedSpreadsheet,
  mountSpreadsheet
} from "../mount/mountSpreadsheet.ts"
import type { SpreadsheetAutosave } from "../saving/SpreadsheetAutosave.ts"
import type { SpreadsheetLoad } from "./loadSpreadsheet.ts"
import { toRefusalMessage } from "./refusalMessages.ts"
import type { SpreadsheetFile } from "./SpreadsheetFile.ts"
import { useSpreadsheetLoad } from "./useSpreadsheetLoad.ts"
import {
  type SpreadsheetSaving,
  useSpreadsheetWorkbookAutosave
} from "./useSpreadsheetWorkbookAutosave.ts"

export interface SpreadsheetViewerProps {
  /**
   * Reaches the screen through the autosave hook: `shown` is loaded, not this.
   */
  readonly file: SpreadsheetFile
  /** Null where nothing can be changed. */
  readonly saving: SpreadsheetSaving | null
  /** Stands below the reason when a workbook can't be shown. */
  readonly otherWays: ReactNode
}

/** A workbook as its author knows it, to work in. */
export function SpreadsheetViewer({ file, saving, otherWays }: SpreadsheetViewerProps) {
  const t = useTranslations("Spreadsheet")
  // `mountedRef` is created by the hook but filled from below, through `onMount`. `dropped` is an
  // empty string when no edits were lost.
  const { autosave, shown, mountedRef, dropped, forgetDropped } = useSpreadsheetWorkbookAutosave(
    file,
    saving
  )
  const load = useSpreadsheetLoad(shown)
  // Null stands for still loading. The hooks above have run by then, as React requires.
  if (!load) return <SivoLoaderCentered />
  if (load.status === "refused") {
    return (
      <div className="m-auto flex max-w-full flex-col items-center gap-3 p-4">
        <p role="alert" className="text-ui-sm">
          {toRefusalMessage(t, load.reason)}
        </p>
        {otherWays}
      </div>
    )
  }
  return (
    <>
      {dropped !== "" && (
        <SivoAlert status="warning" title={t("dropped.title")} className="m-2">
          <p>{t("dropped.description")}</p>
          <pre className="my-2 max-h-32 overflow-auto text-ui-xs select-text">{dropped}</pre>
          <div className="flex gap-2">
            <SivoButton
              variant="secondary"
              size="sm"
              onClick={() => void copyTextToClipboard(dropped)}
            >
              {t("dropped.copy")}
            </SivoButton>
            <SivoButton variant="ghost" size="sm" onClick={forgetDropped}>
              {t("dropped.close")}
            </SivoButton>
          </div>
        </SivoAlert>
      )}
      <SpreadsheetGrid
        load={load}
        autosave={autosave}
        isEditable={saving !== null}
        onMount={(mounted) => {
          // Also called with null when the grid ends, so the ref doesn't keep a disposed one.
          mountedRef.current = mounted
        }}
      />
    </>
  )
}

interface SpreadsheetGridProps {
  readonly load: Extract<SpreadsheetLoad, { status: "loaded" }>
  readonly autosave: SpreadsheetAutosave
  readonly isEditable: boolean
  /**
   * Called with the grid after it is mounted, and with null just before it is disposed.
   */
  readonly onMount: (mounted: MountedSpreadsheet | null) => void
}

function SpreadsheetGrid({ load, autosave, isEditable, onMount }: SpreadsheetGridProps) {
  const t = useTranslations("Spreadsheet")
  const isDark = useIsDark()
  const containerRef = useRef<HTMLDivElement>(null)
  const [isDrawn, setDrawn] = useState(false)
  const [selected, setSelected] = useState("")
  // Lets the grid ask for the present value. With `isEditable` itself in the effect, a change of
  // it would mount the grid anew.
  const isEditableNow = useSivoStableCallback(() => isEditable)
  // The parent passes a new function in each rendering. Listed directly as a dependency, it would
  // end and mount the grid each time.
  const tellMount = useSivoStableCallback(onMount)
  const locale = useLocale()
  /** A new version opens where the one before was left. */
  const positionRef = useRef<GridPosition>(undefined)
  // Runs again for another workbook, autosave, theme or language, and each time replaces the whole
  // grid. The position is carried over in `positionRef`, which outlives the single run.
  useEffect(() => {
    const container = containerRef.current
    if (!container) return undefined
    let mounted: MountedSpreadsheet | undefined
    // Turns false at cleanup. Mounting waits for the layout first, and a run that has ended
    // meanwhile must not put a grid into the element.
    let isCurrent = true
    let isReverting = false
    // Opening a workbook may calculate formulas. Those results are held back until a first change
    // sets this.
    let hasEdited = false
    /** The file can't hold the edit: it alone is taken back, once the grid is done with it. */
    const revert = (reason: string): void => {
      // Several rejections before the microtask runs lead to one undo, and the first reason is the
      // one reported.
      if (isReverting) return
      isReverting = true
      // Waits until the code now running has finished, so the undo doesn't start inside the grid's
      // own event. The flag falls after the undo, so a rejection raised during it starts no second
      // one.
      queueMicrotask(() => {
        mounted?.undo()
        isReverting = false
        autosave.reportRejected(reason)
      })
    }
    const mount = async (): Promise<void> => {
      await waitForContainerLayout(container)
      if (!isCurrent) return
      mounted = mountSpreadsheet({
        ...load,
        container,
        isDark,
        cornerColor: getComputedStyle(container).backgroundColor,
        numberLocale: getNumberLocale(locale, navigator.languages),
        position: positionRef.current,
        listener: {
          isEditable: isEditableNow,
          onRendered: () => setDrawn(true),
          onLayoutChange() {},
          onCellEditChange() {},
          // Looks at the first range alone. An empty selection leaves the last text, and so does
          // an event that comes before `mounted` is set.
          onSelectionChange({ ranges: [range] }) {
            if (!range || !mounted) return
            const { startRow, startColumn } = range
            const value = mounted.readCell(startRow, startColumn)
            setSelected(`${formatCellReference(startColumn, startRow)} ${value}`)
          },
          onSelectionMoveRequest: () => false,
          onBlockedEdit() {},
          onCalculated(changes) {
            // Whoever only looks at a workbook changes nothing in it.
            if (hasEdited) autosave.record(changes)
          },
          onWorkbookChange(changes) {
            // Set before recording, so it holds even if recording throws.
            hasEdited = true
            try {
              autosave.record(changes)
            } catch (error) {
              // A RangeError is taken to mean that the edit is too large, and the edit is undone.
              // Other errors go on to the grid's caller.
              if (!(error instanceof RangeError)) throw error
              revert("edit-too-large")
            }
          },
          onWorkbookChangeRejected: revert
        }
      })
      // Follows the mounting, as the patch source belongs to the mounted grid.
      autosave.attach(mounted.patchSource)
      tellMount(mounted)
    }
    // Not awaited: an effect has to return its cleanup at once.
    void mount()
    // The position is read and the autosave detached while the grid still exists, and disposal
    // comes last. A run that ended before mounting has nothing to take down.
    return () => {
      isCurrent = false
      if (!mounted) return
      positionRef.current = mounted.getPosition()
      autosave.detach()
      tellMount(null)
      mounted.dispose()
    }
  }, [autosave, isDark, isEditableNow, load, locale, tellMount])
  return (
    <div
      role="application"
      aria-label={t("grid")}
      aria-busy={!isDrawn}
      className="relative min-h-0 flex-1 overflow-hidden"
    >
      {/* The grid is a picture to those who can't see it. */}
      <p role="status" className="sr-only">
        {selected}
      </p>
      <div ref={containerRef} className="absolute inset-0" />
    </div>
  )
}
