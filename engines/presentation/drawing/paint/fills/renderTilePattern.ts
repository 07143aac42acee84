import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { Size } from "../../markup/RenderResult.ts"
import type { ImageSize, RendererTile } from "../../model/RendererPaint.ts"
import { alignedPoint } from "../effects/copyMatrix.ts"

/** Smaller tiles would be millions to draw, and nobody sees one. */
const SMALLEST_TILE = 1

/**
 * Tiles lie in a grid that starts where the picture is aligned in its box. A picture that doesn't tell its
 * size is as large as the box.
 */
export function renderTilePattern(
  id: string,
  tile: RendererTile,
  imageSize: ImageSize | undefined,
  box: Size,
  drawTile: (width: number, height: number) => string
): string | undefined {
  const width = toHalfPixels((imageSize ? emuToPixels(imageSize.width) : box.width) * tile.sx)
  const height = toHalfPixels((imageSize ? emuToPixels(imageSize.height) : box.height) * tile.sy)
  if (!(width >= SMALLEST_TILE) || !(height >= SMALLEST_TILE)) return undefined
  const place = alignedPoint(tile.align, {
    width: box.width - width,
    height: box.height - height
  })
  const columns = layTiles(
    place.x + emuToPixels(tile.tx),
    width,
    tile.flip.includes("x"),
    box.width
  )
  const rows = layTiles(place.y + emuToPixels(tile.ty), height, tile.flip.includes("y"), box.height)
  const picture = drawTile(width, height)
  const tiles = rows.tiles.flatMap((row) =>
    columns.tiles.map((column) => placeTile(picture, { width, height }, column, row))
  )
  return (
    `<pattern id="${id}" patternUnits="userSpaceOnUse" x="${columns.start}" y="${rows.start}" ` +
    `width="${columns.size}" height="${rows.size}">${tiles.join("")}</pattern>`
  )
}

/**
 * The PDF's pictures have two pixels for each of the slide. A tile that ended within one would leave a seam
 * through which the ground shines, and its rasteriser repeats whole pixels only.
 */
function toHalfPixels(length: number): number {
  return Math.round(2 * length) / 2
}

interface TilePlace {
  /** From the start of what repeats. */
  readonly at: number
  /** Every second tile of a flipped picture is its mirror image. */
  readonly isFlipped: boolean
}

/**
 * What repeats itself along one side of a box. It is never longer than the box: a rasteriser draws all of it,
 * and a photograph as a tile can be many times as large as its shape.
 */
function layTiles(
  origin: number,
  length: number,
  flips: boolean,
  boxLength: number
): { readonly start: number; readonly size: number; readonly tiles: readonly TilePlace[] } {
  const period = flips ? 2 * length : length
  const isLong = period > boxLength
  // The last period that begins before the box.
  const first = isLong ? (((origin % period) + period) % period) - period : 0
  const end = isLong ? boxLength : period
  const tiles: TilePlace[] = []
  for (let index = 0; first + index * length < end; index++) {
    const at = first + index * length
    if (at + length > 0) tiles.push({ at, isFlipped: flips && index % 2 === 1 })
  }
  return { start: isLong ? 0 : origin, size: end, tiles }
}

function placeTile(picture: string, { width, height }: Size, x: TilePlace, y: TilePlace): string {
  if (x.at === 0 && y.at === 0 && !x.isFlipped && !y.isFlipped) return picture
  const across = x.isFlipped ? [-1, x.at + width] : [1, x.at]
  const down = y.isFlipped ? [-1, y.at + height] : [1, y.at]
  const transform = `matrix(${across[0]}, 0, 0, ${down[0]}, ${across[1]}, ${down[1]})`
  return `<g transform="${transform}">${picture}</g>`
}
