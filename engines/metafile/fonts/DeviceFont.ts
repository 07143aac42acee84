import type { FigureTarget } from "../geometry/PathTarget.ts"
import type { RotatedSize } from "./rotationMatrix.ts"
import type { GlyphBitmap } from "./scan/scanGlyph.ts"

/** A face at one size, as text is drawn with it. Measures are in pixels. */
export interface DeviceFont {
  /** Pixels per em, from top to bottom and across. */
  readonly ppem: number
  readonly ppemX: number
  /** Its codes are places in the face, not characters. */
  readonly isSymbol: boolean
  readonly cell: CellMetrics
  readonly bars: BarMetrics
  /** How letters are drawn: as `bitmap`, `subpixels` or `trace` gives them. */
  readonly isMono: boolean
  readonly hasSubpixels: boolean

  /** The glyph of a character code, 0 for none. */
  glyphIndex(code: number): number
  charForGlyph(index: number): string
  advance(index: number): number
  rotatedAdvance(index: number, halfTurn: boolean): number
  /** The cell for a baseline in the direction (ux, uy); null for a level one. */
  rotatedMetrics(ux: number, uy: number): CellMetrics | null

  bitmap(index: number, turn: RotatedSize | null): GlyphBitmap | null
  subpixels(index: number, turn: RotatedSize | null): GlyphBitmap | null
  /** Adds the glyph to a path, its origin at (x, y). */
  trace(target: FigureTarget, index: number, x: number, y: number, turn: RotatedSize | null): void
}

export interface CellMetrics {
  readonly ascent: number
  readonly descent: number
}

/** The lines under and through text, their upper edges upward from the baseline. */
export interface BarMetrics {
  readonly underlinePosition: number
  readonly underlineThickness: number
  readonly strikeoutPosition: number
  readonly strikeoutThickness: number
}
