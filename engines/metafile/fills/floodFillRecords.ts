import { scanlineCombineRegions } from "../clipping/scanlineRegions.ts"
import { resolveColorRefRgb } from "../gdi-objects/colorRefs.ts"
import { brushPaint2 } from "../pixels/BrushPaint.ts"
import { flushRasterLayer } from "../pixels/flushRasterLayer.ts"
import { paintSpansDeferred } from "../pixels/paintSpansDeferred.ts"
import { colorOnPaper } from "../pixels/writePixels.ts"
import { effectivePlusClip } from "../replay-clip/reapplyClipRegion.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { recordFamily } from "../replay/recordFamily.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { FIXED, fixPoint } from "../shapes/fixedBoxes.ts"
import { canReadBack } from "../surface/canReadBack.ts"
import { floodSpans, TILE, type OpenPixels } from "./floodSpans.ts"

const SURFACE = 1
/** What a pixel costs that is read and compared, beside one that is only painted. */
const READING = 5
/** What a corner of the clip costs for each tile. */
const CORNER_COST = 8

/** The record that fills from a point up to a border, or as far as a colour reaches. */
export const handleEmfGdiFloodFillRecord = recordFamily({
  [EMR.extFloodFill]: (rCtx, dataOff, recSize) => {
    if (recSize < 24) return
    const { view, state } = rCtx
    const mode = view.getUint32(dataOff + 12, true)
    const [x, y] = [view.getInt32(dataOff, true), view.getInt32(dataOff + 4, true)]
    const color = resolveColorRefRgb(view.getUint32(dataOff + 8, true), state.palette?.entries)
    floodFill(rCtx, x, y, color, mode === SURFACE)
  }
})

/** Fills from a logical point on: where the surface has the colour, or else up to where it has it. */
export function floodFill(
  rCtx: ReplayContext,
  x: number,
  y: number,
  color: number,
  isSurface: boolean
): void {
  const { ctx, canvasW, canvasH, budget } = rCtx
  const brush = brushPaint2(rCtx)
  if (!brush || !canReadBack(ctx)) return
  flushRasterLayer(rCtx)
  const seed = fixPoint(rCtx, x, y)
  const clip = effectivePlusClip(rCtx)
  const clipCost = (clip ?? []).reduce((sum, { cmds }) => sum + cmds.length * CORNER_COST, 0)
  const load = (left: number, top: number): OpenPixels | null => {
    if (!budget.takePixels(TILE * TILE * READING + clipCost)) return null
    const box = {
      x: left,
      y: top,
      w: Math.min(TILE, canvasW - left),
      h: Math.min(TILE, canvasH - top)
    }
    const { data } = ctx.getImageData(box.x, box.y, box.w, box.h)
    const open = new Uint8Array(TILE * TILE)
    for (const part of clip ? scanlineCombineRegions(clip, null, "intersect", box) : [box]) {
      for (let row = part.y - top; row < part.y + part.h - top; row++) {
        for (let column = part.x - left; column < part.x + part.w - left; column++) {
          const isColor = colorOnPaper(data, (row * box.w + column) * 4) === color
          if (isColor === isSurface) open[row * TILE + column] = 1
        }
      }
    }
    return open
  }
  const [column, row] = [Math.round(seed.x / FIXED), Math.round(seed.y / FIXED)]
  paintSpansDeferred(rCtx, floodSpans(column, row, canvasW, canvasH, load), brush)
}
