/*
 * Replays an EMF or WMF held as an image into the canvas of the picture around it. The depth and
 * budget checks come first, then a clip to the source rectangle, then the replay that fits the
 * header. Data with neither header draws nothing.
 */
import { replayNestedEmf } from "../emf/replayEmfRecords.ts"
import { mapPoint, type Matrix } from "../geometry/Matrix.ts"
import type { PlusImage } from "../plus-objects/PlusImage.ts"
import type { PlusRect } from "../plus/plusMatrices.ts"
import { parseEmfHeader } from "../replay/emfHeader.ts"
import { MAX_NESTING, type ReplayContext, type ReplayOptions } from "../replay/ReplayContext.ts"
import { replayWmfRecords } from "../wmf/replayWmfRecords.ts"
import { parseWmfHeader, type WmfHeader } from "../wmf/wmfHeader.ts"

/** Plays a metafile inside the picture, cut to its source rectangle. */
export function drawNestedMetafile(
  rCtx: ReplayContext,
  { data: bytes, cacheKey }: PlusImage,
  source: PlusRect,
  toDevice: Matrix
): void {
  const { ctx, canvasW, canvasH, options } = rCtx
  const recursionDepth = (options.recursionDepth ?? 0) + 1
  // The budget is asked only when the depth is allowed, so a picture nested too deep takes nothing
  // from it.
  if (recursionDepth > MAX_NESTING || !rCtx.budget.takeNestedPicture()) return
  const decodedImages = rCtx.decodedImages.nested.get(cacheKey)
  // The budget object is shared, not copied, so pictures at all depths draw on the same one.
  const nested = { ...options, budget: rCtx.budget, recursionDepth, decodedImages }
  const { x, y, w, h } = source
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  ctx.save()
  ctx.setTransform(...toDevice)
  ctx.beginPath()
  ctx.rect(x, y, w, h)
  // Path points are fixed as they are added, so the clip keeps the mapped rectangle while the
  // replay starts from the identity transform. The restore at the end lifts the clip.
  ctx.setTransform(1, 0, 0, 1, 0, 0)
  ctx.clip()
  if (parseEmfHeader(view)) {
    replayNestedEmf(bytes, ctx, canvasW, canvasH, toDevice, nested)
  } else {
    const header = parseWmfHeader(view)
    if (header) playWmf(rCtx, view, header, toDevice, nested)
  }
  ctx.restore()
}

/** The source rectangle is in the units of the WMF's bounds, so those say where it lies. */
function playWmf(
  { ctx }: ReplayContext,
  view: DataView,
  header: WmfHeader,
  toDevice: Matrix,
  options: ReplayOptions
): void {
  // Mapping both corners gives place and size in device pixels: bounds from 10 to 110 under a
  // plain doubling start at 20 and are 200 wide.
  const placement = mapPoint(toDevice, header.boundsLeft, header.boundsTop)
  const end = mapPoint(toDevice, header.boundsRight, header.boundsBottom)
  const w = end.x - placement.x
  const h = end.y - placement.y
  if (w > 0 && h > 0) replayWmfRecords(view, ctx, header, w, h, { ...options, placement })
}
