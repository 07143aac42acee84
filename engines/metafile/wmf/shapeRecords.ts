/*
 * Decodes the records that draw lines, boxes, arcs, polygons, pixels and flood fills, and passes
 * them to the shape code. Each handler checks that its parameters fit the record before it reads
 * them, and one that is too short draws nothing. Boxes pass through compatBox first, which trims
 * the edge that is not drawn. Coordinates stay logical until the shape code or gmapPoint maps
 * them.
 */
import { rgbToCssHex } from "../colour/cssColors.ts"
import { floodFill } from "../fills/floodFillRecords.ts"
import type { Point } from "../geometry/Matrix.ts"
import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import { gdiDeviceMatrix, gmapPoint } from "../replay/mapping.ts"
import type { LogicalBox } from "../shapes/fixedBoxes.ts"
import { paintGdiShape } from "../shapes/paintGdiShape.ts"
import { handlePoly, polyFillRule, readPoints } from "../shapes/polyRecords.ts"
import {
  addPolygon,
  drawArc,
  drawEllipse,
  drawRectangle,
  drawRoundRect,
  lineTo,
  moveTo,
  type ArcKind
} from "../shapes/shapeRecords.ts"
import { resolveColorRef2 } from "./colors.ts"
import type { WmfPlayer } from "./WmfPlayer.ts"
import { withWords, wmfRecordTable, type WmfRecordHandler } from "./wmfRecordFamily.ts"
import { META } from "./wmfRecordTypes.ts"

/** The records that draw lines and shapes. Their parameters come in reverse order. */
export const wmfShapeRecords = wmfRecordTable({
  [META.moveTo]: withWords(2, (p, y = 0, x = 0) => moveTo(p.rCtx, x, y)),
  [META.lineTo]: withWords(2, (p, y = 0, x = 0) => lineTo(p.rCtx, x, y)),
  [META.rectangle]: withWords(4, (p, b = 0, r = 0, t = 0, l = 0) =>
    drawRectangle(p.rCtx, compatBox(p, l, t, r, b))
  ),
  [META.ellipse]: withWords(4, (p, b = 0, r = 0, t = 0, l = 0) =>
    drawEllipse(p.rCtx, compatBox(p, l, t, r, b))
  ),
  [META.roundRect]: withWords(6, (p, h = 0, w = 0, b = 0, r = 0, t = 0, l = 0) =>
    drawRoundRect(p.rCtx, compatBox(p, l, t, r, b), w, h)
  ),
  [META.arc]: arc("arc"),
  [META.chord]: arc("chord"),
  [META.pie]: arc("pie"),
  [META.setPixel]: (p, dataOff, recEnd) => {
    if (dataOff + 8 > recEnd) return
    const { view, rCtx } = p
    const at = gmapPoint(rCtx, view.getInt16(dataOff + 6, true), view.getInt16(dataOff + 4, true))
    // The replay loop doesn't flush the raster layer before shape records, so this one, which
    // paints on the context directly, does it itself.
    flushRasterLayer(rCtx)
    rCtx.ctx.fillStyle = rgbToCssHex(resolveColorRef2(view.getUint32(dataOff, true), p.palette))
    // A pixel never shrinks below one surface unit: with kx at 0.2 it is still 1 wide.
    rCtx.ctx.fillRect(at.x, at.y, Math.max(1, p.kx), Math.max(1, p.ky))
  },
  [META.floodFill]: (p, dataOff, recEnd) => {
    if (dataOff + 8 <= recEnd) fillFrom(p, dataOff, false)
  },
  [META.extFloodFill]: (p, dataOff, recEnd) => {
    // The fill mode takes the first word, so the colour starts two bytes later and the record
    // needs ten bytes instead of eight.
    if (dataOff + 10 > recEnd) return
    fillFrom(p, dataOff + 2, p.view.getUint16(dataOff, true) === FLOOD_SURFACE)
  },
  [META.polygon]: poly(true),
  [META.polyline]: poly(false),
  [META.polyPolygon]: playPolyPolygon
})

/**
 * Read only when a handler runs, by which time the module has been evaluated, so it may stand
 * below the table.
 */
const FLOOD_SURFACE = 1

/** A colour, then the point. */
function fillFrom({ view, rCtx, palette }: WmfPlayer, at: number, isSurface: boolean): void {
  const [x, y] = [view.getInt16(at + 6, true), view.getInt16(at + 4, true)]
  floodFill(rCtx, x, y, resolveColorRef2(view.getUint32(at, true), palette), isSurface)
}

/** The last column and row of a box are not drawn; they are one device unit wide. */
function compatBox(p: WmfPlayer, l: number, t: number, r: number, b: number): LogicalBox {
  const m = gdiDeviceMatrix(p.rCtx)
  // One device unit in logical units, but no more than the box's own width, so that a thin box
  // shrinks to nothing instead of turning over. From l = 10 to r = 110 with kx = 1 and m[0] = 2,
  // the column is 0.5 and r becomes 109.5; mirrored, from 110 to 10, r becomes 10.5. A zero scale
  // counts as 1 to avoid dividing by zero.
  const column = Math.min(Math.abs(r - l), Math.abs(p.kx / (m[0] || 1)))
  const row = Math.min(Math.abs(b - t), Math.abs(p.ky / (m[3] || 1)))
  return { l, t, r: r - Math.sign(r - l) * column, b: b - Math.sign(b - t) * row }
}

/**
 * Must stay a hoisted function, as `poly` must: the table above calls both while the module is
 * still loading.
 */
function arc(kind: ArcKind): WmfRecordHandler {
  return withWords(8, (p, ye = 0, xe = 0, ys = 0, xs = 0, b = 0, r = 0, t = 0, l = 0) =>
    drawArc(p.rCtx, kind, compatBox(p, l, t, r, b), { x: xs, y: ys }, { x: xe, y: ye })
  )
}

function poly(polygon: boolean): WmfRecordHandler {
  return (p, dataOff, recEnd) => {
    if (dataOff + 2 > recEnd) return
    const count = p.view.getUint16(dataOff, true)
    // A point takes four bytes, so three points need 14 bytes with the count. A polygon cut short
    // is left out whole.
    if (count === 0 || dataOff + 2 + count * 4 > recEnd) return
    handlePoly(p.rCtx, readPoints(p.view, dataOff + 2, count, 4), { polygon })
  }
}

function playPolyPolygon({ rCtx, view }: WmfPlayer, dataOff: number, recEnd: number): void {
  if (dataOff + 2 > recEnd) return
  const polygons = view.getUint16(dataOff, true)
  // The points of all figures follow the list of counts: with two polygons they start at dataOff +
  // 6.
  let at = dataOff + 2 + polygons * 2
  if (at > recEnd) return
  const figures: (readonly Point[])[] = []
  for (let i = 0; i < polygons; i++) {
    const count = view.getUint16(dataOff + 2 + i * 2, true)
    // Figures read before the one that doesn't fit are still drawn.
    if (at + count * 4 > recEnd) break
    if (count > 0) figures.push(readPoints(view, at, count, 4))
    at += count * 4
  }
  // All figures go into one shape, so the fill rule works across them and an inner figure can
  // leave a hole.
  paintGdiShape(rCtx, {
    build: (target, map) => {
      for (const points of figures) {
        addPolygon(
          target,
          points.map(({ x, y }) => map(x, y))
        )
      }
    },
    fill: true,
    stroke: true,
    fillRule: polyFillRule(rCtx)
  })
}
