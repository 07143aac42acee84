/*
 * Draws fourteen decorative cells and moves them every 350 ms: moveTiles gets the last positions
 * and returns the next. The state holds grid coordinates, which become pixels only when drawn.
 * Where reduced motion is asked for, no timer starts and the first pattern stays.
 */
import { useEffect, useState } from "react"
import { moveTiles, SURFACE_ROWS, type Tile } from "./moveTiles.ts"

const GRID_COLUMNS = 40
/** In pixels. */
const SURFACE_CELL = 8
/**
 * Longer than the 300 ms transition of a cell, so one move ends before the next begins.
 */
const STEP_MS = 350

/**
 * Each tile has a column of its own, so none overlap: tile 12 is in column 37, and tile 13 wraps
 * from 40 to 0.
 */
const firstTiles: readonly Tile[] = Array.from({ length: 14 }, (_, index) => ({
  column: (index * 3 + 1) % GRID_COLUMNS,
  row: (index * 2) % SURFACE_ROWS
}))

/** Lit cells that wander about while something is being done. */
export function MeetingPillGrid() {
  const [tiles, setTiles] = useState(firstTiles)
  useEffect(() => {
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) return undefined
    const step = (): void => setTiles((last) => moveTiles(last, GRID_COLUMNS, Math.random))
    const timer = setInterval(step, STEP_MS)
    return () => clearInterval(timer)
  }, [])
  return (
    <span
      aria-hidden
      className="pointer-events-none absolute inset-x-0 top-0 mx-auto block"
      style={{ width: GRID_COLUMNS * SURFACE_CELL, height: SURFACE_ROWS * SURFACE_CELL }}
    >
      {tiles.map(({ column, row }, index) => (
        <span
          // oxlint-disable-next-line react/no-array-index-key -- a tile is its place in the list
          key={index}
          className="absolute bg-inverted opacity-8 transition-[inset] duration-300"
          style={{
            width: SURFACE_CELL,
            height: SURFACE_CELL,
            left: column * SURFACE_CELL,
            top: row * SURFACE_CELL
          }}
        />
      ))}
    </span>
  )
}
