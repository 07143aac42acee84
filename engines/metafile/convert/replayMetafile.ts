/*
 * Finds out which format the bytes hold, works out a surface size from the header and the chosen
 * limits, and lets the caller build the surface. The matching record player then draws on it. EMF
 * is tried first, and WMF only when no EMF header is found. The caller gets back its own surface
 * type together with the result of the replay.
 */
import { replayEmfRecords } from "../emf/replayEmfRecords.ts"
import { getRenderableEmfBounds, parseEmfHeader } from "../replay/emfHeader.ts"
import type { ReplayOptions, ReplayResult } from "../replay/ReplayContext.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { replayWmfRecords } from "../wmf/replayWmfRecords.ts"
import { parseWmfHeader } from "../wmf/wmfHeader.ts"
import { wmfDeviceSize } from "../wmf/WmfPlayer.ts"
import { computeSurfaceSize, type SurfaceSize } from "./computeSurfaceSize.ts"
import type { ConversionOptions } from "./ConversionOptions.ts"
import { drawNestedMetafile } from "./drawNestedMetafile.ts"

export interface PlayedMetafile<Surface> {
  readonly surface: Surface
  readonly result: ReplayResult
}

/** Plays an EMF or WMF on a surface made for its size; null for data that is neither, or has no size. */
export function replayMetafile<Surface extends DrawingSurface>(
  bytes: Uint8Array,
  makeSurface: (size: SurfaceSize) => Surface | null,
  chosen: ConversionOptions & ReplayOptions
): PlayedMetafile<Surface> | null {
  // Stands after the spread, so it replaces a `drawNestedMetafile` that the caller may have
  // passed.
  const options = { ...chosen, drawNestedMetafile }
  // The bytes may be a window into a larger buffer, so offset and length must go along.
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const sizeOf = (width: number, height: number) =>
    computeSurfaceSize(
      width,
      height,
      options.maxWidth,
      options.maxHeight,
      options.dpiScale,
      options.maxCanvasDimension
    )
  const emf = parseEmfHeader(view)
  if (emf) {
    const bounds = getRenderableEmfBounds(emf)
    if (!bounds) return null
    const size = sizeOf(bounds.right - bounds.left, bounds.bottom - bounds.top)
    const surface = makeSurface(size)
    if (!surface) return null
    const { w, h, scaleX } = size
    return { surface, result: replayEmfRecords(view, surface, bounds, w, h, scaleX, options) }
  }
  const wmf = parseWmfHeader(view)
  if (!wmf) return null
  const { width, height } = wmfDeviceSize(view, wmf)
  const size = sizeOf(width, height)
  const surface = makeSurface(size)
  // A surface that could not be made is null, which passes through as the result.
  return (
    surface && { surface, result: replayWmfRecords(view, surface, wmf, size.w, size.h, options) }
  )
}
