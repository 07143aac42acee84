/*
 * Paints a hatch from its eight by eight cell in two ways: as a repeating pattern of the drawing
 * surface, or pixel by pixel through a sampler. Both hold the cell to device pixels and count it
 * from the rendering origin. The pattern does so by cancelling the world transform, the sampler by
 * mapping each canvas pixel back to the device.
 */
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { inv, mapPoint, mulMatrix, type Matrix, type Point } from "../geometry/Matrix.ts"
import type { PlusHatch } from "../plus-objects/PlusBrush.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type { DrawingSurface, SurfacePattern } from "../surface/DrawingSurface.ts"
import type { BrushSampler } from "./BrushSampler.ts"
import { HATCH_SIZE, hatchTile } from "./hatches.ts"

/** Kept, since an SVG writes equal tiles only once. */
const tiles = new WeakMap<PlusHatch, DecodedPicture>()

/**
 * The hatch as a paint for a path in world units, or null. Its pixels are those of the device, whatever
 * the world's transform, and count from the rendering origin.
 */
export function createHatchPattern(
  ctx: DrawingSurface,
  hatch: PlusHatch,
  origin: Point,
  world: Matrix,
  deviceToCanvas: Matrix
): SurfacePattern | null {
  const back = inv(world)
  const tile = tiles.get(hatch) ?? {
    data: hatchTile(hatch),
    width: HATCH_SIZE,
    height: HATCH_SIZE
  }
  tiles.set(hatch, tile)
  // A world matrix without an inverse ends in null here, before any image is made.
  const image = back && pictureImage(ctx, tile)
  if (!image) return null
  const smooth = ctx.imageSmoothingEnabled
  ctx.imageSmoothingEnabled = false
  const pattern = ctx.createPattern(image, "repeat")
  ctx.imageSmoothingEnabled = smooth
  // Read from left to right: the cell moves to the origin, goes from device to canvas, then
  // through the inverse of the world, which the path's own transform cancels again.
  const place = mulMatrix(mulMatrix([1, 0, 0, 1, origin.x, origin.y], deviceToCanvas), back)
  const [a, b, c, d, e, f] = place
  pattern?.setTransform({ a, b, c, d, e, f })
  return pattern
}

export function hatchSampler(
  hatch: PlusHatch,
  origin: Point,
  canvasToDevice: Matrix
): BrushSampler {
  const tile = hatchTile(hatch)
  return (x0, y0, w, h, out) => {
    for (let i = 0; i < w * h; i++) {
      // The half takes the middle of the pixel, so that rounding down finds the device pixel it
      // falls in.
      const at = mapPoint(canvasToDevice, x0 + (i % w) + 0.5, y0 + Math.floor(i / w) + 0.5)
      const column = inCell(Math.floor(at.x) - origin.x)
      const row = inCell(Math.floor(at.y) - origin.y)
      const from = (row * HATCH_SIZE + column) * 4
      for (let channel = 0; channel < 4; channel++) out[i * 4 + channel] = tile[from + channel]!
    }
  }
}

/**
 * The remainder of a negative number is negative in JavaScript, hence the second round: -3 gives
 * -3, then 5, which is a column of the cell.
 */
function inCell(place: number): number {
  return ((place % HATCH_SIZE) + HATCH_SIZE) % HATCH_SIZE
}
