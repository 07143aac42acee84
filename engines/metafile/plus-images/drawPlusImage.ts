/*
 * Draws part of a bitmap, a still encoded picture or a nested metafile onto the replay's surface.
 * Decoded pixels come first: a pending effect may rewrite them together with their rectangle and
 * matrix, and then either the raster painter or the surface scales them. Without decoded pixels,
 * the encoded bytes go to a surface that takes them.
 */
import { readImageSize, sniffImageMime } from "../codecs/sniffImage.ts"
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import type { PlusImage } from "../plus-objects/PlusImage.ts"
import type { PlusRect } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type { DrawingSurface, SurfaceImage } from "../surface/DrawingSurface.ts"
import type { EncodedPicture } from "../svg/ImagePayload.ts"
import { effectedDraw, type BitmapDraw } from "./effectedDraw.ts"
import { paintBitmapRaster, paintedPixels } from "./paintBitmapRaster.ts"
import type { ResampleSpec } from "./resampling/ResampleSpec.ts"

/** Draws the source rectangle of an image. `toDevice` maps its pixels to surface pixels. */
export function drawPlusImage(
  rCtx: ReplayContext,
  image: PlusImage,
  source: PlusRect,
  toDevice: Matrix,
  resample?: ResampleSpec
): void {
  // Taken and cleared before any branch, so an effect ends with this draw even when a nested
  // metafile or missing pixels leave it unused.
  const effect = rCtx.ext?.pendingEffect
  if (rCtx.ext) rCtx.ext.pendingEffect = undefined
  if (image.type === 2) {
    rCtx.options.drawNestedMetafile?.(rCtx, image, source, toDevice)
    return
  }
  const pixels = image.picture ?? rCtx.decodedImages.pictures.get(image.cacheKey)
  if (pixels) {
    const plain = { pixels, source, toDevice, resample }
    const draw = effect ? effectedDraw(plain, effect, rCtx.budget) : plain
    if (draw) drawBitmap(rCtx, draw)
  } else if (!effect) {
    const file = encodedPicture(rCtx.ctx, image.data)
    if (file) drawOnSurface(rCtx, file, source, toDevice)
  }
}

function drawBitmap(rCtx: ReplayContext, { pixels, source, toDevice, resample }: BitmapDraw): void {
  const { ctx, budget } = rCtx
  // An unset mode counts as exact here, yet is also the one charged below when the raster painter
  // does not take the draw.
  const isExact = (ctx.imageResampling ?? "exact") === "exact"
  if (resample && isExact && paintBitmapRaster(ctx, budget, pixels, resample)) return
  if (!ctx.imageResampling) {
    const { width, height } = ctx.canvas
    const size = pixels.width * pixels.height
    const area = Math.abs(source.w * source.h)
    if (!budget.takePixels(SCALING * paintedPixels(area, toDevice, size, width * height))) return
  }
  const image = pictureImage(ctx, pixels)
  if (image) drawOnSurface(rCtx, image, source, toDevice)
}

/** Leaves the scaling to the surface. */
function drawOnSurface(
  { ctx, interpolationMode }: ReplayContext,
  image: SurfaceImage | EncodedPicture,
  { x, y, w, h }: PlusRect,
  toDevice: Matrix
): void {
  ctx.imageSmoothingEnabled = interpolationMode !== NEAREST
  // The matrix already maps image pixels to the surface, so source and destination rectangles are
  // the same. Resetting to identity keeps it from leaking into later drawing.
  ctx.setTransform(...toDevice)
  ctx.drawImage(image, x, y, w, h, x, y, w, h)
  ctx.setTransform(...IDENTITY)
}

const NEAREST = 5
/** What a pixel costs that the surface has to scale, beside one that is only painted. */
const SCALING = 2

/** A whole file can go into an SVG as it is; any other surface needs its pixels. */
function encodedPicture(ctx: DrawingSurface, data: Uint8Array): EncodedPicture | null {
  const mime = sniffImageMime(data)
  const size = readImageSize(data)
  return ctx.takesPictures && mime && size ? { kind: "encoded", bytes: data, mime, ...size } : null
}
