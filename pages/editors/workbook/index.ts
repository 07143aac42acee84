import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"
import type { SpreadsheetFile } from "./reading/SpreadsheetFile.ts"
import type { WorkbookDocument } from "./saving/openAutosave.ts"
import type { SpreadsheetViewerProps } from "./viewer/CanvaSpreadsheetViewer.tsx"

export type { SpreadsheetSelection } from "./charts/selections.ts"
export type { SpreadsheetAction } from "./viewer/SpreadsheetAction.ts"
export type { SpreadsheetFile } from "./reading/SpreadsheetFile.ts"
export type { WorkbookDocument } from "./saving/openAutosave.ts"
export type { UnsavedEdits } from "./saving/unsavedEdits.ts"
export type { PendingEdits, SpreadsheetSaving } from "./viewer/useSpreadsheetWorkbookAutosave.ts"

/** Writes edits of an earlier page into a workbook that nobody looks at. */
export const saveLeftEdits = async (
  file: SpreadsheetFile,
  document: WorkbookDocument
): Promise<void> => (await import("./saving/openAutosave.ts")).saveLeftEdits(file, document)

/** The grid is large, and most people never open a workbook. */
export const LateSpreadsheetViewer = createLateComponent<SpreadsheetViewerProps>(
  async () => (await import("./viewer/CanvaSpreadsheetViewer.tsx")).CanvaSpreadsheetViewer,
  SivoLoaderCentered
)
