import type { FigureTarget } from "../geometry/PathTarget.ts"
import type { BarMetrics, CellMetrics, DeviceFont } from "./DeviceFont.ts"
import type { TrueTypeFace } from "./files/parseTrueTypeFace.ts"
import { embolden } from "./glyphBitmaps.ts"
import { NO_TURN, traceGlyph, turnOutline, type GlyphOutline } from "./GlyphOutline.ts"
import { HintedSize, type HintedGlyph } from "./hinting/HintedSize.ts"
import type { RotatedSize } from "./rotationMatrix.ts"
import { scaleGlyph } from "./scaleGlyph.ts"
import { scanGlyph, type GlyphBitmap } from "./scan/scanGlyph.ts"
import { FULL_GRAY, rasterizeCourierGray, scanGray } from "./scan/scanGray.ts"
import { scanSubpixels } from "./scan/scanSubpixels.ts"
import { windowsCode } from "./windowsCodes.ts"

export type Smoothing = "mono" | "gray" | "cleartype"

interface FontRealization {
  readonly ttf: TrueTypeFace
  /** Pixels per em, from top to bottom. */
  readonly ppem: number
  readonly mode: Smoothing
  /** For text of EMF+: letters keep their shapes and their places between the pixels. */
  readonly gdiPlus: boolean
  /** The average width of a character in pixels, or 0 for the face's own proportions. */
  readonly stretchWidth: number
  readonly syntheticBold: boolean
  readonly syntheticItalic: boolean
}

/** What the programs of fonts expect of black and white, and of smoothing between the parts of a pixel. */
const VERSION = { mono: 35, clearType: 40 } as const
/** Larger letters need no fitting. */
const LARGEST_FITTED = 500
/** Of letters that lean though their face does not: 20 degrees. */
const SLANT = 0.364
const SPACE = 32
const NO_CHARACTER = "\uFFFD"
const NEARLY_ZERO = 1e-9

/** A face at one size. Measures are in pixels. */
export class RealizedFont implements DeviceFont {
  readonly ttf: TrueTypeFace
  readonly ppem: number
  readonly ppemX: number
  readonly mode: Smoothing
  readonly gdiPlus: boolean
  readonly gridFit: boolean
  readonly stretchWidth: number
  readonly syntheticBold: boolean
  readonly syntheticItalic: boolean
  readonly #outlines = new Map<number, GlyphOutline>()
  readonly #bitmaps = new Map<number, GlyphBitmap | null>()
  readonly #subpixels = new Map<number, GlyphBitmap | null>()
  readonly #advances = new Map<number, number>()
  readonly #rotatedSizes = new Map<number, HintedSize>()
  readonly #rotatedOutlines = new Map<string, GlyphOutline>()
  #size: HintedSize | null = null
  #advanceSize: HintedSize | null = null
  #characters: ReadonlyMap<number, string> | null = null

  constructor(wanted: FontRealization) {
    const { ttf, ppem, mode, gdiPlus, stretchWidth } = wanted
    this.ttf = ttf
    this.ppem = ppem
    this.mode = mode
    this.gdiPlus = gdiPlus
    this.stretchWidth = stretchWidth
    this.syntheticBold = wanted.syntheticBold
    this.syntheticItalic = wanted.syntheticItalic
    this.ppemX =
      stretchWidth > 0
        ? Math.max(1, Math.round((stretchWidth * ttf.unitsPerEm) / ttf.xAvgCharWidth))
        : ppem
    this.gridFit = !gdiPlus && Math.max(ppem, this.ppemX) <= LARGEST_FITTED
  }

  /** The glyph of a character code, 0 for none. */
  glyphIndex(code: number): number {
    const { ttf } = this
    const glyph =
      ttf.glyphIndex(code) ||
      (ttf.isSymbol ? ttf.glyphIndex(0xf000 + (windowsCode(code) & 0xff)) : 0)
    // Control characters have no shape, rather than that of a missing one.
    return glyph === 0 && code < SPACE ? ttf.glyphIndex(SPACE) : glyph
  }

  /** In whole pixels, unless the outlines are not fitted to them. */
  advance(index: number): number {
    const glyph = index < this.ttf.numGlyphs ? index : 0
    let advance = this.#advances.get(glyph)
    if (advance === undefined) {
      advance = this.#measure(glyph) + (this.syntheticBold ? 1 : 0)
      this.#advances.set(glyph, advance)
    }
    return advance
  }

  #measure(glyph: number): number {
    const { ttf, ppem, stretchWidth } = this
    if (stretchWidth > 0) {
      return Math.round((ttf.hMetrics(glyph).advance * stretchWidth) / ttf.xAvgCharWidth)
    }
    if (!this.gridFit) return this.outline(glyph).linearAdvance / 64
    const listed = ttf.hdmx.get(ppem)?.[glyph]
    if (listed !== undefined) return listed
    // Smoothed letters keep the places that they have in black and white.
    const fitted =
      this.mode === "mono" ? this.outline(glyph) : this.#sizeOfAdvances().hintGlyph(glyph)
    return Math.round(fitted.advance / 64)
  }

  outline(index: number): GlyphOutline {
    let outline = this.#outlines.get(index)
    if (!outline) {
      outline = this.gridFit
        ? this.#hinted(index)
        : scaleGlyph(this.ttf, index, this.ppemX, this.ppem)
      this.#outlines.set(index, outline)
    }
    return outline
  }

  /** Whether letters are made of whole pixels, rather than filled outlines. */
  get isMono(): boolean {
    return this.mode === "mono" && this.gridFit
  }

  get hasSubpixels(): boolean {
    return this.mode !== "mono" && this.gridFit
  }

  get isSymbol(): boolean {
    return this.ttf.isSymbol
  }

  get bars(): BarMetrics {
    const { ttf, ppem } = this
    const scale = ppem / ttf.unitsPerEm
    return {
      underlinePosition: ttf.underlinePosition * scale,
      underlineThickness: ttf.underlineThickness * scale,
      strikeoutPosition: ttf.strikeoutPosition * scale,
      strikeoutThickness: ttf.strikeoutThickness * scale
    }
  }

  /** The glyph in whole pixels, turned or not; null where it is blank. */
  bitmap(index: number, turn: RotatedSize | null): GlyphBitmap | null {
    const known = turn ? undefined : this.#bitmaps.get(index)
    if (known !== undefined) return known
    const fitted = turn ? this.#rotatedSize(turn.ppem).hintGlyph(index) : this.#hinted(index)
    const scanned = scanGlyph(turnOutline(fitted, this.#slant, turn?.matrix ?? NO_TURN))
    const bitmap = scanned && this.syntheticBold ? embolden(scanned, 1) : scanned
    if (!turn) this.#bitmaps.set(index, bitmap)
    return bitmap
  }

  /** The red, green and blue parts of pixels that the glyph covers, for text as screens of GDI show it. */
  subpixels(index: number, turn: RotatedSize | null): GlyphBitmap | null {
    const known = turn ? undefined : this.#subpixels.get(index)
    if (known !== undefined) return known
    const fitted = turn ? this.#rotatedSize(turn.ppem).hintGlyph(index) : this.#hinted(index)
    const turned = turnOutline(fitted, this.#slant, turn?.matrix ?? NO_TURN)
    const thin = this.mode === "gray" ? this.#grayParts(turned) : scanSubpixels(turned)
    const bitmap = thin && this.syntheticBold ? embolden(thin, 255, 3) : thin
    if (!turn) this.#subpixels.set(index, bitmap)
    return bitmap
  }

  /** Adds the glyph to a path, its origin at (x, y). */
  trace(target: FigureTarget, index: number, x: number, y: number, turn: RotatedSize | null): void {
    const upright = turn ? this.rotatedOutline(index, turn.ppem) : this.outline(index)
    const outline = turnOutline(upright, this.#slant, turn?.matrix ?? NO_TURN)
    traceGlyph(target, outline, x, y)
    if (this.syntheticBold) traceGlyph(target, outline, x + 1, y)
  }

  #grayParts(glyph: HintedGlyph): GlyphBitmap | null {
    const isCourier = this.ttf.family.toLowerCase() === "courier new"
    const gray = isCourier ? rasterizeCourierGray(glyph) : scanGray(glyph)
    if (!gray) return null
    const data = Uint8Array.from({ length: gray.data.length * 3 }, (_, index) =>
      Math.round((gray.data[Math.floor(index / 3)]! * 255) / FULL_GRAY)
    )
    return { ...gray, data }
  }

  get #slant(): number {
    return this.syntheticItalic ? SLANT : 0
  }

  /** The cell around letters on a level baseline. */
  get cell(): CellMetrics {
    const { ttf, ppem } = this
    const listed = ttf.vdmx?.find((entry) => entry.ppem === ppem)
    if (listed) return { ascent: listed.yMax, descent: -listed.yMin }
    const { winAscent, winDescent, hheaAscender, hheaDescender, unitsPerEm } = ttf
    const hasWindows = winAscent + winDescent > 0
    return {
      ascent: Math.round(((hasWindows ? winAscent : hheaAscender) * ppem) / unitsPerEm),
      descent: Math.round(((hasWindows ? winDescent : -hheaDescender) * ppem) / unitsPerEm)
    }
  }

  /** Turned text is spaced as the face has it, not as its fitted letters are. */
  rotatedAdvance(index: number, halfTurn: boolean): number {
    const { ttf, ppemX } = this
    const linear = (ttf.hMetrics(index).advance * ppemX) / ttf.unitsPerEm
    const advance = halfTurn ? Math.round(linear) : Math.floor((Math.round(linear * 64) + 32) / 64)
    return advance + (this.syntheticBold ? 1 : 0)
  }

  /** The cell for a baseline in the direction (ux, uy); null for a level one. */
  rotatedMetrics(ux: number, uy: number): CellMetrics | null {
    const { ttf, ppem } = this
    const scale = ppem / ttf.unitsPerEm
    const padded = (units: number) => Math.floor(units * scale + ppem / 64 + 0.969)
    if (Math.abs(ux) > NEARLY_ZERO && Math.abs(uy) > NEARLY_ZERO) {
      return { ascent: padded(ttf.head.yMax), descent: padded(-ttf.head.yMin) }
    }
    if (ux > 0.5) return null
    const round = ux < -0.5 ? (units: number) => Math.round(units * scale) : padded
    return { ascent: round(ttf.winAscent), descent: round(ttf.winDescent) }
  }

  /** The outline to be turned, fitted at another size unless that is 0. */
  rotatedOutline(index: number, hintPpem: number): GlyphOutline {
    if (!this.gridFit) return this.outline(index)
    const key = `${hintPpem}/${index}`
    let outline = this.#rotatedOutlines.get(key)
    if (!outline) {
      outline = this.#rotatedSize(hintPpem).hintGlyph(index)
      this.#rotatedOutlines.set(key, outline)
    }
    return outline
  }

  /** For text that stays text: the first character that shows a glyph. */
  charForGlyph(index: number): string {
    this.#characters ??= charactersByGlyph(this.ttf)
    return this.#characters.get(index) ?? NO_CHARACTER
  }

  #hinted(index: number): HintedGlyph {
    const { ttf, ppem, ppemX, mode, gdiPlus } = this
    this.#size ??= new HintedSize(ttf, ppemX, ppem, {
      version: mode === "cleartype" ? VERSION.clearType : VERSION.mono,
      grayscale: mode === "gray",
      gdiArithmetic: !gdiPlus
    })
    return this.#size.hintGlyph(index)
  }

  #sizeOfAdvances(): HintedSize {
    this.#advanceSize ??= new HintedSize(this.ttf, this.ppemX, this.ppem, {
      version: VERSION.mono,
      grayscale: false,
      gdiArithmetic: true
    })
    return this.#advanceSize
  }

  #rotatedSize(hintPpem: number): HintedSize {
    let size = this.#rotatedSizes.get(hintPpem)
    if (!size) {
      size = new HintedSize(this.ttf, hintPpem || this.ppemX, hintPpem || this.ppem, {
        version: VERSION.mono,
        grayscale: this.mode !== "mono",
        rotated: true,
        gdiArithmetic: !this.gdiPlus
      })
      this.#rotatedSizes.set(hintPpem, size)
    }
    return size
  }
}

function charactersByGlyph(ttf: TrueTypeFace): ReadonlyMap<number, string> {
  const characters = new Map<number, string>()
  // Downward, so that of several characters the lowest stays.
  for (let code = 0xffff; code >= SPACE; code--) {
    const glyph = ttf.glyphIndex(code)
    if (glyph !== 0) characters.set(glyph, String.fromCharCode(code))
  }
  return characters
}
