import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { getSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"

/** A workbook, in the folder that it is stored in. */
export interface SpreadsheetFile {
  readonly name: string
  readonly canvaId: string
  readonly canvaVersion: number
  readonly folder: CanvasFolder
}

export const contentOf = ({ folder }: Pick<SpreadsheetFile, "folder">): string =>
  getSpreadsheetWorkbookBase64(folder) ?? ""
