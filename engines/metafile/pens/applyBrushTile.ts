/*
 * Turns the pattern of the selected brush into a repeating paint and makes it the fill style.
 * tilePicture draws the cells, createTilePaint makes a paint of them, and both results are kept
 * for each surface: a tile by pattern and colours, and within it a paint by its place. The surface
 * is a weak key, so this store does not keep it alive.
 */
import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import { writeRgb } from "../colour/writeRgb.ts"
import { affordedBrush, hatchBit } from "../gdi-objects/realizeBrush.ts"
import type { BrushPattern } from "../replay/GdiObject.ts"
import type { ReplayContext } from "../replay/ReplayContext.ts"
import { pictureImage } from "../software-canvas/pictureImage.ts"
import type { DrawingSurface, SurfacePattern } from "../surface/DrawingSurface.ts"

const TRANSPARENT = 1

/** The picture of a tile in some colours, and its paints by where they lie. */
interface Tile {
  readonly picture: DecodedPicture | null
  readonly paints: Map<string, SurfacePattern | null>
}

/** By pattern, and then by colours. */
const tilesOfSurfaces = new WeakMap<DrawingSurface, Map<BrushPattern | number, Map<string, Tile>>>()

/** Makes a pattern or hatch brush the fill style of the surface; other brushes leave it as it is. */
export function applyBrushTile(rCtx: ReplayContext): void {
  const { ctx, state, bounds, sx, sy } = rCtx
  const pattern = state.brushPattern
  if (!pattern) return
  const { picture, paints } = tileOf(rCtx, pattern)
  // A cell of the tile is a device pixel, counted from the brush origin.
  const place = {
    a: sx,
    d: sy,
    e: (state.brushOrgX - bounds.left) * sx,
    f: (state.brushOrgY - bounds.top) * sy
  }
  // setTransform changes the paint itself, so each place needs its own. With sx = 2, an origin of
  // 5 and a left bound of 2, e is 6.
  const key = Object.values(place).join()
  let paint = paints.get(key)
  // Undefined means not yet tried. Null means that it failed, which is kept as well, and then the
  // fill style stays as it was.
  if (paint === undefined) {
    paint = picture && createTilePaint(rCtx, picture)
    paint?.setTransform(place)
    paints.set(key, paint)
  }
  if (paint) ctx.fillStyle = paint
}

function tileOf(rCtx: ReplayContext, pattern: BrushPattern): Tile {
  const { ctx, state } = rCtx
  const tiles = tilesOfSurfaces.get(ctx) ?? new Map<BrushPattern | number, Map<string, Tile>>()
  tilesOfSurfaces.set(ctx, tiles)
  // Hatches with one number share tiles, whatever object they come from; other patterns are told
  // apart by object.
  const key = pattern.kind === "hatch" ? pattern.hatch : pattern
  const looks = tiles.get(key) ?? new Map<string, Tile>()
  tiles.set(key, looks)
  const { brushColor, bkColor, textColor, bkMode } = state
  // A bitmap brings its own colours, so a change of the state's colours must not make it anew.
  const look = pattern.kind === "bitmap" ? "" : [brushColor, bkColor, textColor, bkMode].join()
  const tile = looks.get(look) ?? { picture: tilePicture(rCtx), paints: new Map() }
  looks.set(look, tile)
  return tile
}

function createTilePaint(
  { ctx, budget }: ReplayContext,
  picture: DecodedPicture
): SurfacePattern | null {
  // Paid once for each new paint, not for each fill.
  const canAfford = budget.takePixels(picture.width * picture.height)
  const image = canAfford ? pictureImage(ctx, picture) : null
  if (!image) return null
  const smooth = ctx.imageSmoothingEnabled
  ctx.imageSmoothingEnabled = false
  const paint = ctx.createPattern(image, "repeat")
  ctx.imageSmoothingEnabled = smooth
  return paint
}

function tilePicture(rCtx: ReplayContext): DecodedPicture | null {
  const { state } = rCtx
  const brush = affordedBrush(rCtx)
  if (brush.kind !== "tile") return null
  const { width, height, rgb } = brush
  const hatch = state.brushPattern?.kind === "hatch" ? state.brushPattern.hatch : null
  const hasGaps = hatch !== null && state.bkMode === TRANSPARENT
  const data = new Uint8Array(rgb.length * 4)
  for (const [i, color] of rgb.entries()) {
    writeRgb(data, i * 4, color)
    // A hatch is 8 cells wide: cell 19 lies at x = 3, y = 2.
    if (hasGaps && !hatchBit(hatch, i & 7, i >> 3)) data[i * 4 + 3] = 0
  }
  return { kind: "rgba", data, width, height }
}
