/** A lit cell. */
export interface Tile {
  readonly column: number
  readonly row: number
}

export const SURFACE_ROWS = 5
const MOVE_PROBABILITY = 0.6
const NEIGHBOUR_OFFSETS = [
  { column: 1, row: 0 },
  { column: -1, row: 0 },
  { column: 0, row: 1 },
  { column: 0, row: -1 }
]

/** One step of all, in which no two come to the same cell. */
export function moveTiles(
  tiles: readonly Tile[],
  columns: number,
  random: () => number
): readonly Tile[] {
  // A copy, so the caller's list stays as it was. Tiles move one after another and isTaken looks
  // in here, so a later tile sees where earlier ones went and may enter a cell just left.
  const moved = [...tiles]
  for (const [index, tile] of tiles.entries()) {
    const isTaken = ({ column, row }: Tile): boolean =>
      moved.some((other, at) => at !== index && other.column === column && other.row === row)
    const free = NEIGHBOUR_OFFSETS.map((offset) => ({
      column: tile.column + offset.column,
      row: tile.row + offset.row
    })).filter(
      (cell) =>
        cell.column >= 0 &&
        cell.column < columns &&
        cell.row >= 0 &&
        cell.row < SURFACE_ROWS &&
        !isTaken(cell)
    )
    // A tile with no free neighbour stays. With three free cells, a second draw of 0.5 gives 1.5
    // and picks index 1.
    if (random() < MOVE_PROBABILITY && free.length > 0) {
      moved[index] = free[Math.floor(random() * free.length)]!
    }
  }
  return moved
}
