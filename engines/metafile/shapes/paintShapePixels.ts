import { cssHexToRgb } from "../colour/cssColors.ts"
import type { FillRule } from "../geometry/PathTarget.ts"
import { cosmeticStyle } from "../pens/penStyles.ts"
import { strokeCosmetic } from "../pens/strokeCosmetic.ts"
import { widenInLogicalSpace, widenPath } from "../pens/widenPath.ts"
import { brushPaint2 } from "../pixels/BrushPaint.ts"
import type { CanvasBox } from "../pixels/canvasBoxes.ts"
import { fillPolygonSpans } from "../pixels/fillPolygonSpans.ts"
import type { GdiFigure, GdiRasterPath } from "../pixels/GdiRasterPath.ts"
import { paintSpansDeferred } from "../pixels/paintSpansDeferred.ts"
import { rop2Paint } from "../pixels/rop2Paint.ts"
import { SpanList } from "../pixels/SpanList.ts"
import { gdiDeviceMatrix, hasWorldRotation } from "../replay/mapping.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import { isSvg } from "../surface/isSvg.ts"
import { FIXED } from "./fixedBoxes.ts"
import { penIsCosmetic, penScale, penWidenOptions } from "./penGeometry.ts"

const OPAQUE = 2
/** What a pixel costs that is read and written, beside one that is only painted. */
const READING_COST = 4
/** What a corner of an outline costs. */
const CORNER_COST = 40
/** What a pixel of a thin line costs, which the filling leaves free, too. */
const THIN_COST = 24

/**
 * Whether shapes set GDI's own pixels: where that is asked for, and where a raster operation mixes colours in
 * a way that the surface can't.
 */
export function drawsPixels(rCtx: ReplayContext): boolean {
  const { ctx, state } = rCtx
  return drawsWithoutSmoothing(rCtx) || (!rop2Paint(state.rop2).exact && canReadBack(ctx))
}

function drawsWithoutSmoothing({ ctx, gdiAntialias }: ReplayContext): boolean {
  return gdiAntialias === false && !isSvg(ctx)
}

/** Reading what is below a shape may cost too much; then the surface mixes the colours, as well as it can. */
export function canAffordPixels(rCtx: ReplayContext, { figures }: GdiRasterPath): boolean {
  if (drawsWithoutSmoothing(rCtx)) return true
  let [x0, y0, x1, y1] = [rCtx.canvasW, rCtx.canvasH, 0, 0]
  for (const { pts } of figures) {
    for (let i = 0; i < pts.length; i += 2) {
      const [x, y] = [pts[i]! / FIXED, pts[i + 1]! / FIXED]
      x0 = Math.min(x0, Math.max(0, x))
      y0 = Math.min(y0, Math.max(0, y))
      x1 = Math.max(x1, Math.min(rCtx.canvasW, x))
      y1 = Math.max(y1, Math.min(rCtx.canvasH, y))
    }
  }
  return rCtx.budget.takeSparePixels(Math.max(0, x1 - x0) * Math.max(0, y1 - y0) * READING_COST)
}

/** Fills a path by a rule, unless that is null, and strokes it. */
export function paintShapePixels(
  rCtx: ReplayContext,
  path: GdiRasterPath,
  fillRule: FillRule | null,
  strokes: boolean
): void {
  const { state, budget } = rCtx
  const surface = surfaceBox(rCtx)
  const isThin = strokes && penIsCosmetic(rCtx)
  if (isThin && !budget.takePixels(thinLength(path, surface) * THIN_COST)) return
  const brush = fillRule && brushPaint2(rCtx)
  if (fillRule && brush) {
    const spans = fillPolygonSpans(path.figures, fillRule, surface, budget)
    paintSpansDeferred(rCtx, isThin ? withoutOutline(spans, path, surface) : spans, brush)
  }
  if (!strokes) return
  const on = isThin
    ? new SpanList()
    : fillPolygonSpans(widened(rCtx, path), "nonzero", surface, budget)
  if (isThin) {
    const off = state.bkMode === OPAQUE ? new SpanList() : null
    const pattern = cosmeticStyle(state.penStyle, state.penUserStyle)
    strokeCosmetic(path, surface, on, off, pattern)
    if (off) paintSpansDeferred(rCtx, off, { kind: "solid", rgb: cssHexToRgb(state.bkColor) })
  }
  paintSpansDeferred(rCtx, on, { kind: "solid", rgb: cssHexToRgb(state.penColor) })
}

/** How many pixels a thin line along a path sets, at most. */
function thinLength({ figures }: GdiRasterPath, { w, h }: CanvasBox): number {
  let length = 0
  for (const { pts } of figures) {
    for (let i = 2; i < pts.length; i += 2) {
      const across = Math.abs(pts[i]! - pts[i - 2]!)
      const down = Math.abs(pts[i + 1]! - pts[i - 1]!)
      length += Math.min(w + h, Math.max(across, down) / FIXED)
    }
  }
  return length
}

function surfaceBox({ canvasW, canvasH }: ReplayContext): CanvasBox {
  return { x: 0, y: 0, w: Math.ceil(canvasW), h: Math.ceil(canvasH) }
}

function widened(rCtx: ReplayContext, path: GdiRasterPath): readonly GdiFigure[] {
  const outline = widenWithPen(rCtx, path)
  const corners = outline.reduce((sum, { pts }) => sum + pts.length / 2, 0)
  return rCtx.budget.takePixels(corners * CORNER_COST) ? outline : []
}

function widenWithPen(rCtx: ReplayContext, path: GdiRasterPath): readonly GdiFigure[] {
  const opts = penWidenOptions(rCtx)
  const { width, height } = opts
  if (width === height || !hasWorldRotation(rCtx)) return widenPath(path, opts)
  // The pen is round only in logical space, which here is as large as the surface.
  const [a, b, c, d] = gdiDeviceMatrix(rCtx)
  const scale = penScale(rCtx) || 1
  const size = Math.max(16, Math.round(rCtx.state.penWidth * scale * 16))
  const round = { ...opts, width: size, height: size }
  return widenInLogicalSpace(path, round, [a / scale, b / scale, c / scale, d / scale, 0, 0])
}

/** The spans without the pixels that a thin line along the path covers. */
function withoutOutline(spans: SpanList, path: GdiRasterPath, surface: CanvasBox): SpanList {
  const outline = new SpanList()
  strokeCosmetic(path, surface, outline)
  const rows = new Map<number, [from: number, to: number][]>()
  outline.forEach((y, x0, x1) => {
    const row = rows.get(y)
    if (row) row.push([x0, x1])
    else rows.set(y, [[x0, x1]])
  })
  for (const row of rows.values()) row.sort((one, other) => one[0] - other[0])
  const inside = new SpanList()
  let rowY = -1
  let next = 0
  // They come row by row from left to right, so those of the outline are gone through once.
  spans.forEach((y, x0, x1) => {
    const row = rows.get(y) ?? []
    if (y !== rowY) next = 0
    rowY = y
    let start = x0
    for (; next < row.length && row[next]![0] < x1; next++) {
      const [from, to] = row[next]!
      if (to <= start) continue
      inside.add(y, start, from)
      start = to
      // It may reach into the next span, too.
      if (to >= x1) break
    }
    inside.add(y, start, x1)
  })
  return inside
}
