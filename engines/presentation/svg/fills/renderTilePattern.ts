import type { ImageSize, RendererTile } from "../../renderer/RendererPaint.ts"
import { alignedPoint } from "../effects/copyMatrix.ts"
import { emuToPixels } from "../emuToPixels.ts"
import type { Size } from "../RenderResult.ts"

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
  const width = (imageSize ? emuToPixels(imageSize.width) : box.width) * tile.sx
  const height = (imageSize ? emuToPixels(imageSize.height) : box.height) * tile.sy
  if (!(width >= SMALLEST_TILE) || !(height >= SMALLEST_TILE)) return undefined
  const place = alignedPoint(tile.align, {
    width: box.width - width,
    height: box.height - height
  })
  const columns = tile.flip.includes("x") ? 2 : 1
  const rows = tile.flip.includes("y") ? 2 : 1
  const picture = drawTile(width, height)
  let tiles = ""
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      tiles += placeTile(picture, width, height, column, row)
    }
  }
  return (
    `<pattern id="${id}" patternUnits="userSpaceOnUse" x="${place.x + emuToPixels(tile.tx)}" ` +
    `y="${place.y + emuToPixels(tile.ty)}" width="${width * columns}" height="${height * rows}">` +
    `${tiles}</pattern>`
  )
}

/** Every second tile of a flipped picture is its mirror image. */
function placeTile(
  picture: string,
  width: number,
  height: number,
  column: number,
  row: number
): string {
  if (column === 0 && row === 0) return picture
  const x = column === 0 ? "1, 0, 0" : "-1, 0, 0"
  const y = row === 0 ? "1" : "-1"
  const transform = `matrix(${x}, ${y}, ${column * 2 * width}, ${row * 2 * height})`
  return `<g transform="${transform}">${picture}</g>`
}
