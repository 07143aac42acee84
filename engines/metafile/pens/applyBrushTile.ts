import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { writeRgb } from "../colour/writeRgb.ts"
import type { BrushPattern } from "../gdi-objects/GdiObject.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import type { DrawingSurface, SurfacePattern } from "../surface/DrawingSurface.ts"
import { pictureImage } from "../surface/pictureImage.ts"
import { hatchBit, realizeBrush } from "./realizeBrush.ts"

const TRANSPARENT = 1

/** The paints that a surface has already, by pattern and then by all else that they depend on. */
type TilePaints = Map<BrushPattern | number, Map<string, SurfacePattern | null>>

const paintsOfSurfaces = new WeakMap<DrawingSurface, TilePaints>()

/** Makes a pattern or hatch brush the fill style of the surface; other brushes leave it as it is. */
export function applyBrushTile(rCtx: ReplayContext): void {
  const { ctx, state, bounds, sx, sy } = rCtx
  const pattern = state.brushPattern
  if (!pattern) return
  const paints: TilePaints = paintsOfSurfaces.get(ctx) ?? new Map()
  paintsOfSurfaces.set(ctx, paints)
  const key = pattern.kind === "hatch" ? pattern.hatch : pattern
  const ofPattern = paints.get(key) ?? new Map<string, SurfacePattern>()
  paints.set(key, ofPattern)
  // A cell of the tile is a device pixel, counted from the brush origin.
  const place = {
    a: sx,
    d: sy,
    e: (state.brushOrgX - bounds.left) * sx,
    f: (state.brushOrgY - bounds.top) * sy
  }
  const { brushColor, bkColor, textColor, bkMode } = state
  const look = [brushColor, bkColor, textColor, bkMode, ...Object.values(place)].join()
  let paint = ofPattern.get(look)
  if (paint === undefined) {
    paint = createTilePaint(rCtx)
    paint?.setTransform(place)
    ofPattern.set(look, paint)
  }
  if (paint) ctx.fillStyle = paint
}

function createTilePaint(rCtx: ReplayContext): SurfacePattern | null {
  const { ctx } = rCtx
  const picture = tilePicture(rCtx)
  const image = picture && pictureImage(ctx, picture)
  if (!image) return null
  const smooth = ctx.imageSmoothingEnabled
  ctx.imageSmoothingEnabled = false
  const paint = ctx.createPattern(image, "repeat")
  ctx.imageSmoothingEnabled = smooth
  return paint
}

function tilePicture({ state }: ReplayContext): DecodedPicture | null {
  const brush = realizeBrush(state)
  if (brush.kind !== "tile") return null
  const { width, height, rgb } = brush
  const hatch = state.brushPattern?.kind === "hatch" ? state.brushPattern.hatch : null
  const hasGaps = hatch !== null && state.bkMode === TRANSPARENT
  const data = new Uint8Array(rgb.length * 4)
  for (const [i, color] of rgb.entries()) {
    writeRgb(data, i * 4, color)
    if (hasGaps && !hatchBit(hatch, i & 7, i >> 3)) data[i * 4 + 3] = 0
  }
  return { kind: "rgba", data, width, height }
}
