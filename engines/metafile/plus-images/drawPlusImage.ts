import { readImageSize, sniffImageMime } from "../codecs/sniffImage.ts"
import { IDENTITY, type Matrix } from "../geometry/Matrix.ts"
import type { PlusRect } from "../plus/plusMatrices.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { pictureImage } from "../surface/pictureImage.ts"
import type { SurfaceImage } from "../surface/DrawingSurface.ts"
import type { EncodedPicture } from "../svg/ImagePayload.ts"
import { drawNestedMetafile } from "./drawNestedMetafile.ts"
import type { PlusImage } from "./PlusImage.ts"

/** Draws the source rectangle of an image. `toDevice` maps its pixels to surface pixels. */
export function drawPlusImage(
  rCtx: ReplayContext,
  image: PlusImage,
  source: PlusRect,
  toDevice: Matrix
): void {
  if (image.type === 2) {
    drawNestedMetafile(rCtx, image.data, source, toDevice)
    return
  }
  const shown = surfaceImage(rCtx, image)
  if (!shown) return
  const { ctx } = rCtx
  const { x, y, w, h } = source
  ctx.imageSmoothingEnabled = rCtx.interpolationMode !== NEAREST
  ctx.setTransform(...toDevice)
  ctx.drawImage(shown, x, y, w, h, x, y, w, h)
  ctx.setTransform(...IDENTITY)
}

const NEAREST = 5

/** A whole file goes into an SVG as it is; any other surface needs its pixels. */
function surfaceImage(
  { ctx, decodedImages }: ReplayContext,
  { data, picture, cacheKey }: PlusImage
): SurfaceImage | EncodedPicture | null {
  const pixels = picture ?? decodedImages.get(cacheKey)
  if (pixels) return pictureImage(ctx, pixels)
  const mime = sniffImageMime(data)
  const size = readImageSize(data)
  return ctx.takesPictures && mime && size ? { kind: "encoded", bytes: data, mime, ...size } : null
}
