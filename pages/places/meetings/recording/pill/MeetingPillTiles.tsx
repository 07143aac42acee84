/*
 * Holds the tiles of one field in state and replaces them at a fixed interval with the next set.
 * The grid handed to both the first choice and each step carries the cells under texts, so that
 * new boxes also count from the next step on. When the tiles should be still, no timer runs and
 * they stay where they are.
 */
import { useEffect, useMemo, useState } from "react"
import { useMediaQuery } from "../../../../base/design-system/index.ts"
import { createMeetingPillAnimatedTiles, getNextMeetingPillAnimatedTiles } from "./animatedTiles.ts"
import { getReservedCellIds, type TextBoundingBox } from "./gridCells.ts"
import { MeetingPillAnimatedTile } from "./MeetingPillAnimatedTile.tsx"
import { useMeetingPill } from "./MeetingPillProvider.tsx"

const STEP_MS = 1200

interface MeetingPillTilesProps {
  /** Of the texts that no tile may cover. */
  readonly boxes: readonly TextBoundingBox[]
  readonly isMoving: boolean
}

/** Tiles that wander over a field. One of another size begins with new ones. */
export function MeetingPillTiles({ boxes, isMoving }: MeetingPillTilesProps) {
  const { cellSize, columnCount, rowCount, size } = useMeetingPill()
  // Memoized because the effect depends on it: a new object at each render would restart the
  // interval each time.
  const grid = useMemo(() => {
    const reservedCellIds = getReservedCellIds({ columnCount, textBoundingBoxes: boxes })
    return { cellSize, columnCount, reservedCellIds, rowCount }
  }, [boxes, cellSize, columnCount, rowCount])
  // Chosen once per mount. The parent's key on columnCount mounts this anew when the columns
  // change, as old positions might lie outside the new grid.
  const [tiles, setTiles] = useState(() => createMeetingPillAnimatedTiles({ ...grid, size }))
  const isStill = useMediaQuery("(prefers-reduced-motion: reduce)") || !isMoving
  useEffect(() => {
    if (isStill) return undefined
    const step = () => setTiles((last) => getNextMeetingPillAnimatedTiles({ ...grid, tiles: last }))
    const timer = setInterval(step, STEP_MS)
    return () => clearInterval(timer)
  }, [grid, isStill])
  return tiles.map((tile) => <MeetingPillAnimatedTile key={tile.id} {...tile} />)
}
