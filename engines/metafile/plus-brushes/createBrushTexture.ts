import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { IDENTITY } from "../geometry/Matrix.ts"
import type { PlusTexture } from "../plus-objects/PlusBrush.ts"
import type { ConversionBudget } from "../replay/ConversionBudget.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type { DrawingSurface, SurfacePattern } from "../surface/DrawingSurface.ts"

/** The surface paint of a texture for a path in world units, or null where no canvas can hold it. */
export function createBrushTexture(
  ctx: DrawingSurface,
  budget: ConversionBudget,
  texture: PlusTexture
): SurfacePattern | null {
  const { width, height, wrapMode, transform } = texture
  if (width === 0 || height === 0 || !budget.takePixels(width * height)) return null
  const image = pictureImage(ctx, tileOf(texture))
  const pattern = image && ctx.createPattern(image, wrapMode === "clamp" ? "no-repeat" : "repeat")
  const [a, b, c, d, e, f] = transform ?? IDENTITY
  pattern?.setTransform({ a, b, c, d, e, f })
  return pattern
}

/** Kept, since an SVG writes equal tiles only once. */
const tiles = new WeakMap<PlusTexture, DecodedPicture>()

/** The texture together with its mirrored copies, as far as the wrap mode has them. */
function tileOf(texture: PlusTexture): DecodedPicture {
  const made = tiles.get(texture) ?? withMirrors(texture)
  tiles.set(texture, made)
  return made
}

function withMirrors(texture: PlusTexture): DecodedPicture {
  const { rgba, wrapMode } = texture
  const flipsX = wrapMode === "tile-flip-x" || wrapMode === "tile-flip-xy"
  const flipsY = wrapMode === "tile-flip-y" || wrapMode === "tile-flip-xy"
  const width = texture.width * (flipsX ? 2 : 1)
  const height = texture.height * (flipsY ? 2 : 1)
  if (!flipsX && !flipsY) return { data: rgba, width, height }
  const data = new Uint8Array(width * height * 4)
  for (let y = 0; y < height; y++) {
    const row = y < texture.height ? y : height - 1 - y
    for (let x = 0; x < width; x++) {
      const column = x < texture.width ? x : width - 1 - x
      const from = (row * texture.width + column) * 4
      const to = (y * width + x) * 4
      for (let channel = 0; channel < 4; channel++) data[to + channel] = rgba[from + channel]!
    }
  }
  return { data, width, height }
}
