import { mulMatrix, type Matrix } from "../geometry/Matrix.ts"
import type { WrapMode } from "../plus-objects/PlusBrush.ts"
import { plusWorldMatrix } from "../plus/plusMatrices.ts"
import { readRectFromView } from "../plus/readPlusPoints.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { resampleKernelFor, type ImageEdge, type ResampleSpec } from "./resampling/ResampleSpec.ts"

const UNIT_PIXEL = 2
/** Offset modes that put the middle of a pixel between whole numbers. */
const HALF_PIXEL = new Set([2, 4])

/**
 * How the record whose data begins at `dataOff` wants its bitmap scaled; nothing for a metafile and for a
 * source that is not in pixels. `toWorld` maps pixels of the image to world units.
 */
export function imageResampleSpec(
  rCtx: ReplayContext,
  dataOff: number,
  isMetafile: boolean,
  toWorld: Matrix,
  pointsForm: boolean
): ResampleSpec | undefined {
  const { view } = rCtx
  if (isMetafile || view.getUint32(dataOff + 4, true) !== UNIT_PIXEL) return undefined
  const { x, y, w, h } = readRectFromView(view, dataOff + 8, false)
  if (![x, y, w, h].every((value) => Number.isFinite(value)) || w <= 0 || h <= 0) return undefined
  return {
    srcX: x,
    srcY: y,
    srcW: w,
    srcH: h,
    toDevice: mulMatrix(toWorld, plusWorldMatrix(rCtx)),
    kernel: resampleKernelFor(rCtx.interpolationMode),
    halfPixelOffset: HALF_PIXEL.has(rCtx.pixelOffsetMode ?? 0),
    pointsForm,
    edge: imageAttributesWrap(rCtx, view.getUint32(dataOff, true))
  }
}

const wrapModes: readonly WrapMode[] = ["tile", "tile-flip-x", "tile-flip-y", "tile-flip-xy"]

function imageAttributesWrap({ objectTable }: ReplayContext, id: number): ImageEdge | undefined {
  const attributes = objectTable.get(id)
  if (attributes?.kind !== "plus-image-attributes") return undefined
  const { wrapMode, clampColor: argb } = attributes
  return {
    wrap: wrapModes[wrapMode] ?? "clamp",
    clampColor: [(argb >>> 16) & 255, (argb >>> 8) & 255, argb & 255, argb >>> 24]
  }
}
