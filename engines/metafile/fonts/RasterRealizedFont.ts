/*
 * Serves a bitmap face as glyph bitmaps, whole-pixel advances and paths of unit squares. A
 * character code first becomes a byte through `glyphIndex`; advances and bitmaps then clamp that
 * index to the face's range. `bitmap` builds and caches the final pixels on first use, and `trace`
 * draws from the same cache, so text and paths match pixel for pixel.
 */
import type { FigureTarget } from "../geometry/PathTarget.ts"
import type { BarMetrics, CellMetrics, DeviceFont } from "./DeviceFont.ts"
import type { BitmapFace } from "./files/parseRasterFonts.ts"
import { embolden, growPixels, slantRows } from "./glyphBitmaps.ts"
import type { GlyphBitmap } from "./scan/scanGlyph.ts"
import { windowsCode } from "./windowsCodes.ts"

/** A face of fixed size, its pixels grown by whole numbers. Its letters only stand upright. */
export class RasterRealizedFont implements DeviceFont {
  readonly ppem: number
  readonly ppemX: number
  readonly cell: CellMetrics
  readonly bars: BarMetrics
  readonly isSymbol = false
  readonly isMono = true
  readonly hasSubpixels = false
  readonly #face: BitmapFace
  readonly #scale: number
  readonly #scaleX: number
  readonly #bold: boolean
  readonly #slanted: boolean
  readonly #bitmaps = new Map<number, GlyphBitmap>()

  constructor(face: BitmapFace, scale: number, bold: boolean, scaleX: number, slanted: boolean) {
    // The em leaves out the internal leading: a cell 16 high with 3 of leading at scale 2 gives a
    // ppem of 26, while the cell stays 32.
    const em = face.pixHeight - face.internalLeading
    this.#face = face
    this.#scale = scale
    this.#scaleX = scaleX
    this.#bold = bold
    this.#slanted = slanted
    this.ppem = em * scale
    this.ppemX = em * scaleX
    this.cell = { ascent: face.ascent * scale, descent: (face.pixHeight - face.ascent) * scale }
    this.bars = {
      underlinePosition: -scale,
      underlineThickness: scale,
      strikeoutPosition: Math.round((face.ascent * scale) / 3),
      strikeoutThickness: scale
    }
  }

  /** Glyphs are the bytes of their characters. */
  glyphIndex(code: number): number {
    const { firstChar, lastChar, defaultChar } = this.#face
    const char = windowsCode(code)
    // `defaultChar` counts from `firstChar`, so 32 and 96 give the byte 128.
    return char >= firstChar && char <= lastChar ? char : firstChar + defaultChar
  }

  charForGlyph(index: number): string {
    return new TextDecoder("windows-1252").decode(Uint8Array.of(index))
  }

  advance(index: number): number {
    // Bold adds one pixel after scaling, because `bitmap` emboldens by 1 only once the pixels are
    // grown.
    return this.#face.glyph(this.#known(index)).width * this.#scaleX + (this.#bold ? 1 : 0)
  }

  rotatedAdvance(index: number): number {
    return this.advance(index)
  }

  rotatedMetrics(): null {
    return null
  }

  bitmap(index: number): GlyphBitmap {
    const char = this.#known(index)
    let bitmap = this.#bitmaps.get(char)
    if (!bitmap) {
      // Growing comes first so that bold and slant work in device pixels, not in enlarged ones.
      bitmap = growPixels(this.#face.glyph(char), this.#scaleX, this.#scale)
      if (this.#bold) bitmap = embolden(bitmap, 1)
      if (this.#slanted) bitmap = slantRows(bitmap, 0).bitmap
      this.#bitmaps.set(char, bitmap)
    }
    return bitmap
  }

  subpixels(): null {
    return null
  }

  trace(target: FigureTarget, index: number, x: number, y: number): void {
    const { width, height, left, top, data } = this.bitmap(index)
    for (let row = 0; row < height; row++) {
      for (let column = 0; column < width; column++) {
        if (data[row * width + column] === 0) continue
        const atX = x + left + column
        // `top` is the height of the first row above the baseline, and y runs downward here, hence
        // the subtraction.
        const atY = y - top + row
        target.moveTo(atX, atY)
        target.lineTo(atX + 1, atY)
        target.lineTo(atX + 1, atY + 1)
        target.lineTo(atX, atY + 1)
        target.closePath()
      }
    }
  }

  /** Numbers that a picture gives may be anything. */
  #known(index: number): number {
    const { firstChar, lastChar } = this.#face
    // Outside this range the face would read its glyph entry from bytes that belong to something
    // else.
    return Math.min(lastChar, Math.max(firstChar, index))
  }
}
