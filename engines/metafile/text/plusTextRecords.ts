/*
 * Draws the text of EMF+: strings laid out in a rectangle, and driver strings whose glyphs each
 * carry a position. Both find their font in the object table and go through withText, which
 * resolves the brush, sets transform, font and fill, and calls back with a pen, the letter size on
 * the surface and the scale k. Positions read from a record must be multiplied by k before they
 * reach the pen. The pen hides whether letters come from a realized font or from the surface's own
 * text.
 */
import { IDENTITY, scaleAlongY, type Matrix } from "../geometry/Matrix.ts"
import { brushPaint, recordBrush } from "../plus-brushes/brushPaint.ts"
import type { PlusFont, PlusStringFormat } from "../plus-objects/PlusFont.ts"
import { getPageUnitMultiplier, plusWorldMatrix, type PlusRect } from "../plus/plusMatrices.ts"
import { plusRecordTable } from "../plus/plusRecordFamily.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { readRectFromView } from "../plus/readPlusPoints.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { cssFamily } from "../surface/cssFont.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { faceMetrics } from "../surface/faceMetrics.ts"
import { fontPen, surfacePen, type TextPen } from "./TextPen.ts"
import { readWide } from "./textRecords.ts"

const STYLE = { bold: 1, italic: 2, underline: 4, strikeOut: 8 } as const
const NO_WRAP = 0x1000
const CMAP_LOOKUP = 1
/** Room beside text without a format of its own, in em. */
const DEFAULT_MARGIN = 1 / 6

/** The records of EMF+ that draw text. */
export const plusTextRecords = plusRecordTable({
  [PLUS.drawString]: drawString,
  [PLUS.drawDriverString]: drawDriverString
})

function drawString(rCtx: ReplayContext, flags: number, dataOff: number, dataSize: number): void {
  const font = rCtx.objectTable.get(flags & 0xff)
  if (font?.kind !== "plus-font" || dataSize < 28) return
  const { view } = rCtx
  const format = rCtx.objectTable.get(view.getUint32(dataOff + 4, true) & 0xff)
  // A count beyond the bytes that follow is cut to what fits: 48 bytes of data hold 10 units after
  // the fixed 28.
  const count = Math.min(view.getUint32(dataOff + 8, true), (dataSize - 28) >> 1)
  const text = readWide(view, dataOff + 28, count).characters.join("")
  const rect = readRectFromView(view, dataOff + 12, false)
  withText(rCtx, flags, dataOff, font, (pen, size, k) =>
    layOut(
      rCtx.ctx,
      pen,
      text,
      scaled(rect, k),
      size,
      font,
      format?.kind === "plus-string-format" ? format : null
    )
  )
}

/** Glyphs, each at a place of its own. */
function drawDriverString(
  rCtx: ReplayContext,
  flags: number,
  dataOff: number,
  dataSize: number
): void {
  const font = rCtx.objectTable.get(flags & 0xff)
  if (font?.kind !== "plus-font" || dataSize < 16) return
  const { view } = rCtx
  const options = view.getUint32(dataOff + 4, true)
  const count = view.getUint32(dataOff + 12, true)
  const places = dataOff + 16 + count * 2
  // Codes take 2 bytes each and the positions after them 8. Three glyphs put the positions 22
  // bytes in and need 46 bytes in all. A count that does not fit drops the whole record, where
  // drawString would shorten the text.
  if (places + count * 8 > dataOff + dataSize) return
  withText(rCtx, flags, dataOff, font, (pen, _, k) => {
    for (let i = 0; i < count; i++) {
      const code = view.getUint16(dataOff + 16 + i * 2, true)
      const x = view.getFloat32(places + i * 8, true) * k
      const y = view.getFloat32(places + i * 8 + 4, true) * k
      if (options & CMAP_LOOKUP) pen.write(String.fromCharCode(code), x, y)
      else pen.writeGlyph(code, x, y)
    }
  })
}

/**
 * Draws with the font and the brush that stands at `brushOff`. Text is drawn in its size on the surface,
 * since a font of a fraction of a pixel has no letters: `k` of those units are one of the world.
 */
function withText(
  rCtx: ReplayContext,
  flags: number,
  brushOff: number,
  font: PlusFont,
  draw: (pen: TextPen, size: number, k: number) => void
): void {
  const { ctx } = rCtx
  const brush = recordBrush(rCtx, flags, rCtx.view.getUint32(brushOff, true))
  const world = plusWorldMatrix(rCtx)
  const k = scaleAlongY(world)
  // Written as a negation so that NaN is turned away as well as 0, since k divides the matrix
  // below.
  if (!brush || !(k > 0)) return
  // Only units above 2 are converted first. In unit 2, an em of 12 with k at 2 becomes 24.
  const size = font.emSize * (font.unit > 2 ? getPageUnitMultiplier(font.unit, 1) : 1) * k
  // The scale moves out of the matrix into the letters: dividing the four linear parts by k
  // cancels the k in size and positions. The translation is in surface units already and stays.
  const toDevice: Matrix = [
    world[0] / k,
    world[1] / k,
    world[2] / k,
    world[3] / k,
    world[4],
    world[5]
  ]
  const style = font.flags & STYLE.italic ? "italic " : ""
  const weight = font.flags & STYLE.bold ? "700 " : ""
  ctx.setTransform(...toDevice)
  ctx.font = `${style}${weight}${Math.round(size * 1000) / 1000}px ${cssFamily(font.family)}, sans-serif`
  ctx.textAlign = "left"
  ctx.textBaseline = "alphabetic"
  ctx.fillStyle = brushPaint(rCtx, brush)
  draw(penFor(rCtx, font, size), size, k)
  // The next user of the surface would otherwise draw through this text's transform.
  ctx.setTransform(...IDENTITY)
}

function penFor(
  { ctx, fonts, state, budget }: ReplayContext,
  font: PlusFont,
  size: number
): TextPen {
  // A surface that keeps text writes with its own letters even when fonts are given; so does any
  // run whose font cannot be realized. The negative height asks, as in GDI, for the em and not the
  // cell.
  const realized = ctx.keepsText
    ? null
    : fonts?.realize(
        {
          face: font.family,
          height: -size,
          width: 0,
          weight: font.flags & STYLE.bold ? 700 : 400,
          italic: (font.flags & STYLE.italic) !== 0,
          charSet: 1,
          pitchAndFamily: 0,
          quality: 0,
          gdiPlus: true
        },
        state.fontFamilyMap
      )
  return realized ? fontPen(ctx, realized, budget) : surfacePen(ctx, font.family)
}

function scaled({ x, y, w, h }: PlusRect, k: number): PlusRect {
  return { x: x * k, y: y * k, w: w * k, h: h * k }
}

/** Breaks text into lines and places them in its rectangle. */
function layOut(
  ctx: DrawingSurface,
  pen: TextPen,
  text: string,
  rect: PlusRect,
  size: number,
  font: PlusFont,
  format: PlusStringFormat | null
): void {
  const { ascent, descent } = faceMetrics(font.family)
  const margin = (format?.leadingMargin ?? DEFAULT_MARGIN) * size
  const wraps = rect.w > 0 && !((format?.flags ?? 0) & NO_WRAP)
  // The leading margin is taken off both sides: at size 12 the default is 2, so a rectangle 100
  // wide breaks lines at 96.
  const lines = linesOf(pen, text, wraps ? rect.w - 2 * margin : Infinity)
  const lineHeight = (ascent + descent) * size
  // Alignments 0, 1 and 2 put none, half or all of the spare height above the text: 12 to spare
  // starts centred text 6 lower. Text too tall makes this negative, and centred lines then stick
  // out at both ends.
  const free = rect.h > 0 ? rect.h - lines.length * lineHeight : 0
  const top = rect.y + (free * (format?.lineAlignment ?? 0)) / 2
  for (const [index, line] of lines.entries()) {
    const width = pen.width(line)
    const at = alignedPlace(rect, width, margin, format?.alignment ?? 0)
    const baseline = top + index * lineHeight + ascent * size
    pen.write(line, at, baseline)
    const thickness = Math.max(1, size / 14)
    if (font.flags & STYLE.underline) ctx.fillRect(at, baseline + size * 0.1, width, thickness)
    if (font.flags & STYLE.strikeOut) ctx.fillRect(at, baseline - size * 0.3, width, thickness)
  }
}

/** Near, centre or far. Without a width, the text stands around its point. */
function alignedPlace(rect: PlusRect, width: number, margin: number, alignment: number): number {
  // With x 10, width 100, a text of 40 and a margin of 2, the text starts at 12 near, 40 centred
  // and 68 far. Centring leaves the margin out.
  if (alignment === 1) return rect.x + (rect.w - width) / 2
  return alignment === 2 ? rect.x + rect.w - width - margin : rect.x + margin
}

function linesOf(pen: TextPen, text: string, width: number): readonly string[] {
  return text.split(/\r\n?|\n/).flatMap((paragraph) => {
    if (width === Infinity || pen.width(paragraph) <= width) return [paragraph]
    const lines: string[] = []
    let line = ""
    let taken = 0
    // The split comes after each space, so a word keeps the space that follows it and no character
    // is lost.
    for (const word of paragraph.split(/(?<=\s)/)) {
      // The space after a word may hang over the edge, so it is left out of the test but counted
      // in `taken`. A word too wide for any line is not broken: it starts a line and sticks out.
      if (line && taken + pen.width(word.trimEnd()) > width) {
        lines.push(line.trimEnd())
        line = ""
        taken = 0
      }
      line += word
      taken += pen.width(word)
    }
    lines.push(line)
    return lines
  })
}
