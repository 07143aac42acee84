import { SEEDED_COATS, type Coat } from "../looks.ts"

/** In pixels of the plane, whose shapes repeat for ever in both directions. */
export interface Point {
  readonly x: number
  readonly y: number
}
export interface PlacedCoat extends Point {
  readonly coat: Coat
}
export interface PlaneViewport {
  readonly width: number
  readonly height: number
  /** Where the camera looks, from the top. */
  readonly centerY: number
}

export const TILE_SIZE = 256
/** While nothing is laid out. */
export const DEFAULT_VIEWPORT: PlaneViewport = { width: 320, height: 192, centerY: 96 }

/** A slanted grid: each shape has the same room around it, also beyond the tile's edge. */
export const SHAPES: readonly PlacedCoat[] = SEEDED_COATS.map((coat, place) => ({
  coat,
  x: (place * 96) % TILE_SIZE,
  y: (place * TILE_SIZE) / SEEDED_COATS.length
}))

/** The next coat, or the one before it: its nearest copy past the camera in that direction. */
export function moveSelection(selected: Coat, direction: 1 | -1, camera: Point): PlacedCoat {
  const index = SHAPES.findIndex(({ coat }) => coat === selected)
  const { coat, x, y } = SHAPES[(index + direction + SHAPES.length) % SHAPES.length]!
  const h = (camera.x - x) / TILE_SIZE
  const column = direction === 1 ? Math.floor(h) + 1 : Math.ceil(h) - 1
  const row = Math.round((camera.y - y) / TILE_SIZE)
  return { coat, x: x + column * TILE_SIZE, y: y + row * TILE_SIZE }
}

/** All copies that lie within a distance of the camera, along each axis. */
export const copiesAround = (camera: Point, reach: Point): readonly PlacedCoat[] =>
  SHAPES.flatMap(({ coat, x, y }) =>
    copiesAlong(x, camera.x, reach.x).flatMap((left) =>
      copiesAlong(y, camera.y, reach.y).map((top) => ({ coat, x: left, y: top }))
    )
  )

function copiesAlong(base: number, center: number, reach: number): readonly number[] {
  const first = Math.ceil((center - reach - base) / TILE_SIZE)
  const last = Math.floor((center + reach - base) / TILE_SIZE)
  return Array.from(
    { length: Math.max(0, last - first + 1) },
    (_, place) => base + (first + place) * TILE_SIZE
  )
}
