/*
 * Places square tiles of one or two cells a side on a grid and works out their next step, with
 * chance as the only thing that differs between equal calls. The first set is drawn from free
 * cells, and each later one is made from the set before it, with the ids kept. Both keep a set of
 * occupied cell numbers up to date tile by tile, so that a later tile sees where the earlier ones
 * went.
 */
import { toCellId, type CellPosition, type GridSize } from "./gridCells.ts"

/** How large a pill is, and how many tiles wander over it. */
export const MEETING_PILL_ANIMATED_TILE_COUNT_BY_SIZE = { sm: 4, lg: 8 } as const
export type MeetingPillSize = keyof typeof MEETING_PILL_ANIMATED_TILE_COUNT_BY_SIZE

const SMALL_TILE_MOVE_PROBABILITY = 0.7
const ADJACENT_TILE_POSITION_OFFSETS = toPositions([0, -1], [1, 0], [0, 1], [-1, 0])
/**
 * Where the top left cell goes when a tile grows. Each choice keeps the old cell among the four:
 * from column 5, row 2, the offset [-1, 0] covers columns 4 and 5 in rows 2 and 3.
 */
const GROW_TILE_POSITION_OFFSETS = toPositions([0, 0], [-1, 0], [0, -1], [-1, -1])
const SHRINK_TILE_POSITION_OFFSETS = toPositions([0, 0], [1, 0], [0, 1], [1, 1])

function toPositions(...offsets: readonly (readonly [number, number])[]): readonly CellPosition[] {
  return offsets.map(([column, row]) => ({ column, row }))
}

interface TileCandidate {
  /** In cells, both ways. */
  readonly cellSpan: 1 | 2
  /** Of its top left cell. */
  readonly position: CellPosition
}

export interface AnimatedTile extends TileCandidate {
  readonly id: number
  /** In pixels, from the grid's top left. */
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

interface TileGrid extends GridSize {
  readonly reservedCellIds: readonly number[]
}

/** Where there is no room, there are fewer of them. */
export function createMeetingPillAnimatedTiles({
  size,
  ...grid
}: TileGrid & { readonly size: MeetingPillSize }): readonly AnimatedTile[] {
  const occupied = new Set(grid.reservedCellIds)
  const tiles: AnimatedTile[] = []
  for (let id = 0; id < MEETING_PILL_ANIMATED_TILE_COUNT_BY_SIZE[size]; id += 1) {
    // The order is left to chance, and the second size is used only where the first fits nowhere.
    // In a single row that leaves small tiles only.
    const spans = Math.random() < 0.5 ? ([1, 2] as const) : ([2, 1] as const)
    const candidates = spans
      .map((cellSpan) => getAvailableTileCandidates(cellSpan, grid, occupied))
      .find(({ length }) => length > 0)
    const candidate = candidates && pick(candidates)
    // Neither size fits. Cells are only added to the occupied ones here, so no later id will find
    // room either.
    if (!candidate) continue
    tiles.push(createTileFromCandidate(id, candidate, grid.cellSize))
    for (const cell of getCellIds(candidate, grid)) occupied.add(cell)
  }
  return tiles
}

/** The tiles after one step: each moves, grows or shrinks into cells that nothing else covers. */
export function getNextMeetingPillAnimatedTiles({
  tiles,
  ...grid
}: TileGrid & { readonly tiles: readonly AnimatedTile[] }): readonly AnimatedTile[] {
  // All tiles are entered before the first one moves, so that none steps into a neighbour whose
  // turn is still to come.
  const occupied = new Set([
    ...grid.reservedCellIds,
    ...tiles.flatMap((tile) => getCellIds(tile, grid))
  ])
  return tiles.map((tile) => {
    // Its own cells are given free first. A growing tile covers the cell it stands on, and would
    // otherwise block itself each time.
    for (const cell of getCellIds(tile, grid)) occupied.delete(cell)
    const next =
      tile.cellSpan === 2
        ? getShrunkBigMeetingPillAnimatedTile(tile)
        : getNextSmallMeetingPillAnimatedTile(tile, grid, occupied)
    for (const cell of getCellIds(next, grid)) occupied.add(cell)
    return next === tile ? tile : createTileFromCandidate(tile.id, next, grid.cellSize)
  })
}

/**
 * In seven of ten steps a small tile only tries to move. Otherwise it tries to grow, and moves if
 * that way is blocked. With no free neighbour it returns the very object it was given, which the
 * caller recognises by identity.
 */
function getNextSmallMeetingPillAnimatedTile(
  tile: TileCandidate,
  grid: GridSize,
  occupied: ReadonlySet<number>
): TileCandidate {
  const grown =
    Math.random() < SMALL_TILE_MOVE_PROBABILITY
      ? null
      : getGrownSmallMeetingPillAnimatedTile(tile, grid, occupied)
  return grown ?? getMovedSmallMeetingPillAnimatedTile(tile, grid, occupied) ?? tile
}

function getMovedSmallMeetingPillAnimatedTile(
  { position }: TileCandidate,
  grid: GridSize,
  occupied: ReadonlySet<number>
): TileCandidate | null {
  const moved = ADJACENT_TILE_POSITION_OFFSETS.map((offset) => shift(1, position, offset))
  return pick(moved.filter((candidate) => isFree(candidate, grid, occupied))) ?? null
}

/** One way to grow is tried. A tile in a corner stays small for longer. */
function getGrownSmallMeetingPillAnimatedTile(
  { position }: TileCandidate,
  grid: GridSize,
  occupied: ReadonlySet<number>
): TileCandidate | null {
  const grown = shift(2, position, pick(GROW_TILE_POSITION_OFFSETS)!)
  return isFree(grown, grid, occupied) ? grown : null
}

/**
 * Leaves one quarter of the big tile. That cell was the tile's own already, so no check for room
 * is needed.
 */
const getShrunkBigMeetingPillAnimatedTile = ({ position }: TileCandidate): TileCandidate =>
  shift(1, position, pick(SHRINK_TILE_POSITION_OFFSETS)!)

function getAvailableTileCandidates(
  cellSpan: TileCandidate["cellSpan"],
  grid: GridSize,
  occupied: ReadonlySet<number>
): readonly TileCandidate[] {
  const candidates: TileCandidate[] = []
  // Only places where the whole tile fits are walked: with 5 rows and a span of 2, the top row
  // runs from 0 to 3. In a grid smaller than the span the loop does not run at all.
  for (let row = 0; row <= grid.rowCount - cellSpan; row += 1) {
    for (let column = 0; column <= grid.columnCount - cellSpan; column += 1) {
      const candidate: TileCandidate = { cellSpan, position: { column, row } }
      if (isFree(candidate, grid, occupied)) candidates.push(candidate)
    }
  }
  return candidates
}

/**
 * The bounds have to be tested before the cell numbers. Column -1 would otherwise pass for the
 * last cell of the row above.
 */
function isFree(tile: TileCandidate, grid: GridSize, occupied: ReadonlySet<number>): boolean {
  const { cellSpan, position } = tile
  const { column, row } = position
  const isInside =
    column >= 0 &&
    row >= 0 &&
    column + cellSpan <= grid.columnCount &&
    row + cellSpan <= grid.rowCount
  return isInside && getCellIds(tile, grid).every((cell) => !occupied.has(cell))
}

function getCellIds(
  { cellSpan, position }: TileCandidate,
  { columnCount }: GridSize
): readonly number[] {
  const first = toCellId(columnCount, position)
  // In 20 columns, a big tile at column 3, row 1 covers cells 23, 24, 43 and 44.
  return cellSpan === 1 ? [first] : [first, first + 1, first + columnCount, first + columnCount + 1]
}

const createTileFromCandidate = (
  id: number,
  { cellSpan, position }: TileCandidate,
  cellSize: number
): AnimatedTile => ({
  id,
  cellSpan,
  position,
  x: position.column * cellSize,
  y: position.row * cellSize,
  width: cellSpan * cellSize,
  height: cellSpan * cellSize
})

const shift = (
  cellSpan: TileCandidate["cellSpan"],
  { column, row }: CellPosition,
  offset: CellPosition
): TileCandidate => ({
  cellSpan,
  position: { column: column + offset.column, row: row + offset.row }
})

/**
 * Undefined for an empty list, which callers use as the sign that there is no room. Where the
 * result is asserted, the list is a constant of four.
 */
const pick = <Item>(items: readonly Item[]): Item | undefined =>
  items[Math.floor(Math.random() * items.length)]
