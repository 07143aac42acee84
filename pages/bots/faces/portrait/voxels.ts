import { KIVET_AVATAR_VIEWBOX, type AvatarShape } from "../looks/composeKivetAvatar.ts"
import type { Accessory, Coat } from "../looks/looks.ts"
import { ACCESSORIES, COATS } from "../looks/pixels.ts"
import type { Point } from "./maths.ts"

/** Cells a side. The middle of the figure is at zero, and y goes up. */
export const AVATAR_GRID_SIZE = KIVET_AVATAR_VIEWBOX
export const AVATAR_GRID_EXTENT = (AVATAR_GRID_SIZE - 1) / 2
/** Of the cubes in front. */
export const AVATAR_FRONT_Z = 2

/** By the letters of the drawings: outline, fill, shade, light. */
export type Paint = "o" | "f" | "d" | "l"

export interface Voxel extends Readonly<Point> {
  readonly row: number
  readonly paint: Paint
}

export const FACE = { eyeSpacing: 6, eyeSize: 2, height: 1, mouthDrop: 2.5, mouthSize: 1 } as const

/** Rows of letters: the coat, with what is worn over it. */
export function getAvatarGrid(shape: AvatarShape): readonly string[] {
  const [coat, accessory] = shape.split(" ") as [Coat, Accessory]
  const worn: readonly string[] = ACCESSORIES[accessory]
  return COATS[coat].map((row, place) =>
    Array.from(row, (letter, column) => {
      const over = worn[place]?.[column] ?? "."
      return over === "." ? letter : over
    }).join("")
  )
}

/** A drawing as deep as the figure is. */
export const toVoxels = (grid: readonly string[]): readonly Voxel[] =>
  grid.flatMap((letters, row) =>
    Array.from(letters).flatMap((letter, column) =>
      letter === "."
        ? []
        : Array.from({ length: 2 * AVATAR_FRONT_Z + 1 }, (_, layer) => ({
            x: column - AVATAR_GRID_EXTENT,
            y: AVATAR_GRID_EXTENT - row,
            z: layer - AVATAR_FRONT_Z,
            row,
            paint: letter as Paint
          }))
    )
  )
