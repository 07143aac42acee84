import { createLateComponent, SivoLoaderCentered } from "../../base/design-system/index.ts"
import type { SpreadsheetViewerProps } from "./viewer/CanvaSpreadsheetViewer.tsx"

export type { SpreadsheetSelection } from "./charts/selections.ts"
export type { WorkbookComments } from "./comments/WorkbookComments.ts"
export type { SpreadsheetAction } from "./viewer/CanvaSpreadsheetViewer.tsx"
export type { SpreadsheetFile } from "./viewer/SpreadsheetFile.ts"
export type { UnsavedEdits } from "./saving/SpreadsheetAutosave.ts"
export type {
  KeptEdits,
  PendingEdits,
  SpreadsheetSaving
} from "./viewer/useSpreadsheetWorkbookAutosave.ts"

/** The grid is large, and most people never open a workbook. */
export const LateSpreadsheetViewer = createLateComponent<SpreadsheetViewerProps>(
  async () => (await import("./viewer/CanvaSpreadsheetViewer.tsx")).CanvaSpreadsheetViewer,
  SivoLoaderCentered
)
