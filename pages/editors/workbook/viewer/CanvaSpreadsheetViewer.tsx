/*
 * Picks what stands in place of a workbook: a loader, a refusal with other ways out, or the grid.
 * The file goes through the autosave hook, which answers with the version to show, and that
 * version is what gets loaded. The loaded workbook and the autosave then go to the grid together,
 * and the grid reports back through `setWriting` whether a cell is being edited. Edits that were
 * dropped appear above the grid until they are forgotten.
 */
import type { ReactNode } from "react"
import { SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { WorkbookComments } from "../comments/WorkbookComments.ts"
import type { OpenLink } from "../links/WorkbookLink.tsx"
import type { SpreadsheetFile } from "../reading/SpreadsheetFile.ts"
import { DroppedEdits } from "./DroppedEdits.tsx"
import { toRefusalMessage } from "./refusalMessages.ts"
import type { SpreadsheetAction } from "./SpreadsheetAction.ts"
import { SpreadsheetGrid } from "./SpreadsheetGrid.tsx"
import { useImportWarning } from "./useImportWarning.ts"
import { usePrefetchUniverExportWorker } from "./usePrefetchUniverExportWorker.ts"
import { useSpreadsheetLoad } from "./useSpreadsheetLoad.ts"
import {
  type SpreadsheetSaving,
  useSpreadsheetWorkbookAutosave
} from "./useSpreadsheetWorkbookAutosave.ts"

export interface SpreadsheetViewerProps {
  /**
   * Goes to the autosave hook and isn't loaded directly: what is drawn is the hook's `shown`.
   */
  readonly file: SpreadsheetFile
  /** Null where nothing can be changed. */
  readonly saving: SpreadsheetSaving | null
  readonly onOpenLink: OpenLink
  /** Null where nobody can be asked for anything. */
  readonly comments: WorkbookComments | null
  /** Whether the viewer may say what it can't show or save. */
  readonly showToasts: boolean
  /**
   * May be left out. The grid then drops what it would have reported.
   */
  readonly onSpreadsheetAction?: (action: SpreadsheetAction) => void
  /** Stands below the reason when a workbook can't be shown. */
  readonly otherWays: ReactNode
}

/** A workbook as its author knows it, to work in. */
export function CanvaSpreadsheetViewer({
  file,
  saving,
  onOpenLink,
  comments,
  showToasts,
  onSpreadsheetAction,
  otherWays
}: SpreadsheetViewerProps) {
  const t = useTranslations("Spreadsheet")
  // `dropped` is an empty string when there is nothing to tell. `isRestoring` leaves the grid
  // mounted but inert, with a status line over it.
  const { autosave, shown, isRestoring, dropped, setWriting } = useSpreadsheetWorkbookAutosave(
    file,
    saving,
    showToasts
  )
  // Follows `shown`, so a new version is loaded without any call from here.
  const load = useSpreadsheetLoad(shown)
  useImportWarning(load, showToasts)
  // Asked for once a workbook has loaded and can be saved, so a reader's view doesn't fetch it.
  // This and the hooks above have to stay before the early returns, because React needs the same
  // hooks in each rendering.
  usePrefetchUniverExportWorker(saving !== null && load?.status === "loaded")
  // Both are checked: `load` decides what is drawn, and `shown` gives the grid its id further
  // down.
  if (!shown || !load) return <SivoLoaderCentered />
  // After this branch `load` is known to be a loaded workbook, which is what the grid takes.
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
      {dropped !== "" && <DroppedEdits edits={dropped} onClose={autosave.forgetDropped} />}
      <div className="relative flex min-h-0 flex-1 flex-col">
        {/* What was typed now would belong to no workbook. */}
        <div inert={isRestoring} className="flex min-h-0 flex-1 flex-col">
          <SpreadsheetGrid
            id={shown.canvaId}
            load={load}
            autosave={autosave}
            isEditable={saving !== null}
            onOpenLink={onOpenLink}
            comments={comments}
            onSpreadsheetAction={onSpreadsheetAction}
            onCellEditChange={setWriting}
          />
        </div>
        {isRestoring && (
          <p
            role="status"
            className="absolute inset-x-0 top-1/2 mx-auto w-fit rounded-full bg-overlay px-3 py-1 text-ui-sm shadow-control"
          >
            {t("restoring")}
          </p>
        )}
      </div>
    </>
  )
}
