/*
 * Draws a run of text with a font from the caller's files. `textFont` finds the font at its device
 * size; `drawGdiTextCall` then gets glyph numbers and advances, and derives the start and baseline
 * from the total width and the metrics. Background and decoration bars are filled under a rotated
 * transform, which is reset before the glyphs, as their places are computed in surface pixels. A
 * null result comes before anything is drawn, so the caller can still use the surface's own text.
 */
import type { DeviceFont } from "../fonts/DeviceFont.ts"
import type { DeviceLogFont } from "../fonts/DeviceLogFont.ts"
import { rotationMatrix, type RotatedSize } from "../fonts/rotationMatrix.ts"
import type { Point } from "../geometry/Matrix.ts"
import { applyTextJustification } from "../pens/applyTextJustification.ts"
import { spanRects } from "../pixels/canvasBoxes.ts"
import { SpanList } from "../pixels/SpanList.ts"
import type { DcState } from "../replay/DcState.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { fractionalBars, type DecorationBar } from "./fractionalBars.ts"
import { alignmentStartOffset, totalGlyphAdvance, type RunAlign } from "./paintRun.ts"
import { paintSubpixels } from "./paintSubpixels.ts"

export interface FontRun {
  readonly characters: readonly string[]
  /** Numbers in the font itself, where the record has them in place of characters. */
  readonly glyphs: readonly number[] | null
  /** In surface pixels, one a character, or null for those of the font. */
  readonly dx: readonly number[] | null
  readonly dy: readonly number[] | null
  readonly align: RunAlign
  readonly vertical: "top" | "baseline" | "bottom"
}

/** Where a run stands on the surface, and the direction of its baseline. */
export interface RunPlace {
  readonly reference: Point
  readonly cos: number
  readonly sin: number
  /** Surface pixels a logical unit. */
  readonly kx: number
  readonly ky: number
}

const OPAQUE = 2
const DEFAULT_CHARSET = 1
/** What a small letter costs, in pixels of the budget. */
const SMALL_LETTER = 1500
/** No letter reaches further from its origin, in em. */
const FARTHEST_INK = 3

/** The font of the device context from the caller's font files, or null where the surface's own must do. */
export function textFont(
  { fonts, state }: ReplayContext,
  { cos, sin, kx, ky }: RunPlace
): DeviceFont | null {
  const spec = { ...deviceLogFont(state, ky, kx), isTurned: isTurnedRun(cos, sin) }
  return fonts?.realize(spec, state.fontFamilyMap) ?? null
}

/**
 * The tolerance absorbs rounding, as `Math.sin(Math.PI)` is about 1.2e-16. A half turn looks level
 * by its sine, so the negative cosine has to catch it.
 */
export function isTurnedRun(cos: number, sin: number): boolean {
  return Math.abs(sin) > 1e-9 || cos < 0
}

function deviceLogFont(state: DcState, heightScale: number, widthScale: number): DeviceLogFont {
  const { fontDetails, fontHeight } = state
  // Rounded without its sign, which is put back below: -25 at a scale of 0.5 gives -13, as 25
  // gives 13, while `Math.round(-12.5)` would be -12.
  const height = Math.round(Math.abs(fontHeight) * heightScale)
  return {
    face: state.fontFamily.replace(/^@/, ""),
    height: fontHeight < 0 ? -height : height,
    width: Math.round(Math.abs(fontDetails?.width ?? 0) * widthScale),
    weight: state.fontWeight,
    italic: state.fontItalic,
    charSet: fontDetails?.charSet ?? DEFAULT_CHARSET,
    pitchAndFamily: fontDetails?.pitchAndFamily ?? 0,
    quality: fontDetails?.quality ?? 0
  }
}

/** Draws a run glyph by glyph and gives its width in surface pixels; null when the font cannot draw it. */
export function drawGdiTextCall(
  rCtx: ReplayContext,
  font: DeviceFont,
  run: FontRun,
  place: RunPlace
): number | null {
  const { ctx, state } = rCtx
  const { reference, cos, sin } = place
  const isTurned = isTurnedRun(cos, sin)
  const turn = isTurned ? rotationMatrix([cos, sin, -sin, cos], font.ppem, true) : null
  if (isTurned && !turn) return null
  const glyphs = run.glyphs ?? run.characters.map((c) => font.glyphIndex(c.codePointAt(0)!))
  // The last argument holds for any turn beyond 120 degrees, not just for 180.
  const advances = runAdvances(state, font, run, glyphs, place, isTurned && cos < -0.5)
  const total = totalGlyphAdvance(advances)
  const start = run.align === "left" ? 0 : alignmentStartOffset(run.align, total)
  const { ascent, descent } = (turn && font.rotatedMetrics(cos, sin)) ?? font.cell
  // Surface y grows downwards: with an ascent of 12 and a descent of 3, `top` puts the baseline 12
  // below the reference point and `bottom` 3 above it.
  const baseline = run.vertical === "baseline" ? 0 : run.vertical === "top" ? ascent : -descent
  // Upright letters stand on whole pixels, as they were fitted.
  const origin = isTurned ? reference : { x: Math.round(reference.x), y: Math.round(reference.y) }

  ctx.setTransform(cos, sin, -sin, cos, origin.x, origin.y)
  if (state.bkMode === OPAQUE) {
    ctx.fillStyle = state.bkColor
    ctx.fillRect(Math.round(start), baseline - ascent, total, ascent + descent)
  }
  ctx.fillStyle = state.textColor
  for (const bar of decorationBars(state, font, start, baseline, total)) {
    const { left, top, right, bottom } = isTurned ? bar : wholePixels(bar)
    ctx.fillRect(left, top, right - left, bottom - top)
  }
  // The places below already include the rotation and the origin; under the old transform both
  // would apply twice.
  ctx.setTransform(1, 0, 0, 1, 0, 0)

  const placed: PlacedGlyph[] = []
  let along = start
  let down = baseline
  for (let i = 0; i < glyphs.length && i < advances.length; i++) {
    // Only the place is rounded, while `along` keeps its fraction, so errors don't add up:
    // advances of 7.4 put letters at 0, 7 and 15.
    const right = isTurned ? along : Math.round(along)
    const x = origin.x + right * cos - down * sin
    const y = origin.y + right * sin + down * cos
    if (canShow(rCtx, font, x, y)) placed.push({ glyph: glyphs[i]!, x, y })
    along += advances[i]!
    down += run.dy?.[i] ?? 0
  }
  // Letters are paid for together. If the budget refuses, none is drawn, but the width is still
  // returned, so the caller's current position moves on.
  if (rCtx.budget.takePixels(costOfLetters(font, placed.length))) {
    const isExact = rCtx.gdiAntialias === false && font.hasSubpixels
    if (isExact) paintSubpixels(rCtx, font, placed, turn)
    else paintGlyphs(ctx, font, placed, turn)
  }
  return total
}

export function costOfLetters({ ppem }: DeviceFont, count: number): number {
  // The square of the size takes over from 39 pixels an em: 38 still costs 1500, 40 costs 1600.
  return count * Math.max(SMALL_LETTER, ppem ** 2)
}

export interface PlacedGlyph extends Point {
  readonly glyph: number
}

function canShow({ canvasW, canvasH }: ReplayContext, font: DeviceFont, x: number, y: number) {
  // At 20 pixels an em in both directions the reach is 60, so an origin at x = -59 is kept and one
  // at -60 skipped.
  const reach = FARTHEST_INK * Math.max(font.ppem, font.ppemX)
  return x > -reach && y > -reach && x < canvasW + reach && y < canvasH + reach
}

function runAdvances(
  { textJustification }: DcState,
  font: DeviceFont,
  { characters, dx }: FontRun,
  glyphs: readonly number[],
  { kx, sin }: RunPlace,
  halfTurn: boolean
): readonly number[] {
  const isLevel = Math.abs(sin) <= 1e-9 && !halfTurn
  const advances =
    dx ??
    glyphs.map((glyph) => (isLevel ? font.advance(glyph) : font.rotatedAdvance(glyph, halfTurn)))
  if (!textJustification) return advances
  const codes = characters.map((character) => character.charCodeAt(0))
  const { extra, count } = textJustification
  // The advances are in surface pixels already, but `extra` is in logical units, hence `kx`.
  return applyTextJustification(advances, codes, extra * kx, count)
}

function paintGlyphs(
  ctx: DrawingSurface,
  font: DeviceFont,
  placed: readonly PlacedGlyph[],
  turn: RotatedSize | null
): void {
  ctx.beginPath()
  if (font.isMono) {
    const spans = new SpanList()
    for (const { glyph, x, y } of placed) {
      const bitmap = font.bitmap(glyph, turn)
      if (!bitmap) continue
      const left = Math.round(x) + bitmap.left
      const top = Math.round(y) - bitmap.top
      for (let row = 0; row < bitmap.height; row++) {
        const from = row * bitmap.width
        const isOn = (column: number) => column < bitmap.width && bitmap.data[from + column] !== 0
        // The inner loop moves `column` to the end of a run of set pixels, and the outer step then
        // skips the unset one that ended it. A row 0110 adds an empty span at 0, then 1 to 3. The
        // width check in `isOn` keeps a run from going on into the next row.
        for (let column = 0; column < bitmap.width; column++) {
          const first = column
          while (isOn(column)) column++
          spans.add(top + row, left + first, left + column)
        }
      }
    }
    for (const box of spanRects(spans)) ctx.rect(box.x, box.y, box.w, box.h)
  } else {
    for (const { glyph, x, y } of placed) font.trace(ctx, glyph, x, y, turn)
  }
  ctx.fill()
}

function decorationBars(
  { fontUnderline, fontStrikeOut }: DcState,
  { bars }: DeviceFont,
  start: number,
  baseline: number,
  total: number
): readonly DecorationBar[] {
  const run = { underline: fontUnderline, strikeOut: fontStrikeOut }
  return fractionalBars(bars, run, start, baseline, total)
}

/** The pixels whose centres lie in the bar. */
function wholePixels({ left, right, top, bottom }: DecorationBar): DecorationBar {
  // A bar from 2.3 to 5.6 becomes 2 to 6, covering the centres 2.5 to 5.5. One from 2.6 to 2.9
  // holds no centre and shrinks to nothing.
  return {
    left: Math.ceil(left - 0.5),
    right: Math.ceil(right - 0.5),
    top: Math.ceil(top - 0.5),
    bottom: Math.ceil(bottom - 0.5)
  }
}
