import type { ColorScheme } from "../../office-files/index.ts"
import type { SheetRange } from "../formulas/cellShifts.ts"
import type { TextBoxContent } from "../text-boxes/SpreadsheetTextBox.ts"

/** In pixels at 100 %. */
interface Point {
  readonly x: number
  readonly y: number
}

/** Where a drawing lies: the cells that it covers, counted from 0, and where in them it begins and ends. */
export interface SpreadsheetDrawingAnchor {
  readonly startRow: number
  readonly startColumn: number
  readonly endRow: number
  readonly endColumn: number
  /** Within the first cell. */
  readonly startOffset?: Point
  /** Within the cell where the drawing ends. */
  readonly endOffset?: Point
  /** Of a drawing that hangs on one corner. */
  readonly size?: { readonly width: number; readonly height: number }
}

export interface SpreadsheetDrawingReference {
  readonly id: string
  readonly anchor: SpreadsheetDrawingAnchor
  /** Among the drawings of its sheet: the highest is in front. */
  readonly zIndex: number
  /** An address that a click on it opens. */
  readonly link?: string
}

export interface SpreadsheetChartReference extends Omit<SpreadsheetDrawingReference, "anchor"> {
  /** Nothing for a chart whose place can't be read. It isn't shown. */
  readonly anchor?: SpreadsheetDrawingAnchor
  readonly chartPartPath: string
}

/** As parts of the size of what holds it. */
export interface DrawingFrame {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

export interface SpreadsheetImageReference extends SpreadsheetDrawingReference {
  readonly imagePartPath: string
  readonly name?: string
  readonly description?: string
  /** In degrees. */
  readonly rotation: number
  readonly flipHorizontal: boolean
  readonly flipVertical: boolean
  /** Where the picture lies in its overlay. */
  readonly frame?: DrawingFrame
  /** What is cut away at each edge, as parts of the picture's size. */
  readonly crop?: {
    readonly top: number
    readonly right: number
    readonly bottom: number
    readonly left: number
  }
}

export interface SpreadsheetTextBox extends SpreadsheetDrawingReference, TextBoxContent {
  readonly sheetName: string
}

/** A drawing part, and the sheet that shows it. */
interface SpreadsheetDrawing<Reference> {
  readonly attachment: { readonly worksheet: { readonly name: string } }
  readonly references: readonly Reference[]
}
export type ChartBearingDrawing = SpreadsheetDrawing<SpreadsheetChartReference>
export type ImageBearingDrawing = SpreadsheetDrawing<SpreadsheetImageReference>

export interface SpreadsheetChartPart {
  readonly partPath: string
  readonly xml: string
}

export interface SpreadsheetImagePart {
  readonly partPath: string
  readonly contentType: string
  readonly bytes: Uint8Array<ArrayBuffer>
}

export type SpreadsheetDrawingWarningReason =
  | "drawing-unreadable"
  | "chart-unreadable"
  | "image-unreadable"
  /** It lies outside the file, and is never loaded. */
  | "image-outside"
  | "text-box-unreadable"
  | "comments"

export interface SpreadsheetDrawingWarning {
  readonly reason: SpreadsheetDrawingWarningReason
  readonly partPath: string
}

/** What lies over the cells of a workbook. */
export interface SpreadsheetDrawings {
  /** In the order in which the sheets show them. */
  readonly chartParts: readonly SpreadsheetChartPart[]
  readonly imageParts: readonly SpreadsheetImagePart[]
  readonly chartBearingDrawings: readonly ChartBearingDrawing[]
  readonly imageBearingDrawings: readonly ImageBearingDrawing[]
  readonly textBoxes: readonly SpreadsheetTextBox[]
  readonly warnings: readonly SpreadsheetDrawingWarning[]
  /** The cells that have some. */
  readonly notes: readonly SheetRange[]
  /** The colours that drawings name by their place in the workbook's theme. */
  readonly theme?: ColorScheme
}
