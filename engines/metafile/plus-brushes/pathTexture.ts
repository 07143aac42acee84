import { IDENTITY, mulMatrix, scaleAlongX, scaleAlongY, type Matrix } from "../geometry/Matrix.ts"
import type { PathGradientShape, PlusGradient, PlusTexture } from "../plus-objects/PlusBrush.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import { boundaryBox, pathGradientSampler } from "./pathGradient.ts"

const MOST_TEXELS = 512
const TEXEL_STEP = 32

/** The last one of each shape, which often serves several places. */
const pathTextures = new WeakMap<PathGradientShape, PlusTexture>()

/** A path gradient as a texture that shows its boundary's box; null without a boundary. */
export function pathTexture(
  { shape, wrapMode }: PlusGradient,
  device: Matrix,
  budget: ConversionBudget
): PlusTexture | null {
  const rect = shape && boundaryBox(shape.boundary)
  if (!rect) return null
  const toWorld = shape.transform ?? IDENTITY
  const full = mulMatrix(toWorld, device)
  const width = texelsFor(full, "x", rect.w)
  const height = texelsFor(full, "y", rect.h)
  const transform = mulMatrix([rect.w / width, 0, 0, rect.h / height, rect.x, rect.y], toWorld)
  const made = pathTextures.get(shape)
  if (made?.width === width && made.height === height) return made
  const [kx, ky] = [rect.w / width, rect.h / height]
  const toTexels: Matrix = [1 / kx, 0, 0, 1 / ky, -rect.x / kx, -rect.y / ky]
  const rgba = new Uint8Array(width * height * 4)
  pathGradientSampler(shape, toTexels, 0.5, budget)(0, 0, width, height, rgba)
  const texture = { width, height, rgba, wrapMode, transform }
  pathTextures.set(shape, texture)
  return texture
}

/**
 * How many texels a length in brush units deserves: one for each pixel, within reason, in steps, so that
 * places of nearly the same size share a texture.
 */
function texelsFor(full: Matrix, axis: "x" | "y", length: number): number {
  const pixels = length * (axis === "x" ? scaleAlongX(full) : scaleAlongY(full))
  return Math.min(MOST_TEXELS, Math.max(1, Math.ceil(pixels / TEXEL_STEP) || 1) * TEXEL_STEP)
}
