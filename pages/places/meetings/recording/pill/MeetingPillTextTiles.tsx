/*
 * Covers the grid with plain patches where the texts stand, and marks the corners of these patches
 * with dots. Boxes counted in cells become rectangles in pixels, and the corners are gathered from
 * all rectangles before they are drawn, so that neighbours can be compared.
 */
import type { TextBoundingBox } from "./gridCells.ts"
import { useMeetingPill } from "./MeetingPillProvider.tsx"

/** In pixels. */
const MEETING_PILL_TEXT_TILE_DOT_SIZE = 2

/** Plain ground under each text, with a dot at its corners. Two that touch share theirs. */
export function MeetingPillTextTiles({ boxes }: { readonly boxes: readonly TextBoundingBox[] }) {
  const { cellSize, gridHeight, gridMaxWidth } = useMeetingPill()
  // A corner less than one cell from the edge is left out. In a field 80 pixels high with cells of
  // 16, corners from 16 to 64 remain.
  const isInside = (at: number, length: number) => at >= cellSize && at <= length - cellSize
  // The end cells belong to the box, hence the 1 added to them. With cells of 16, columns 2 to 5
  // reach from 32 to 96.
  const tiles = boxes.map(({ columnStart, columnEnd, rowStart, rowEnd }) => ({
    left: columnStart * cellSize,
    top: rowStart * cellSize,
    right: (columnEnd + 1) * cellSize,
    bottom: (rowEnd + 1) * cellSize
  }))
  // Keyed by place, so that a corner found twice is kept once and the keys of the dots stay
  // unique.
  const corners = new Map(
    tiles
      .flatMap(({ left, top, right, bottom }) => [
        { x: left, y: top },
        { x: right, y: top },
        { x: left, y: bottom },
        { x: right, y: bottom }
      ])
      // Right at the pill's edge they look like specks.
      .filter(({ x, y }) => isInside(x, gridMaxWidth) && isInside(y, gridHeight))
      .map((corner) => [`${corner.x} ${corner.y}`, corner])
  )
  return (
    <>
      {tiles.map(({ left, top, right, bottom }) => (
        <span
          key={`${left} ${top}`}
          className="pointer-events-none absolute bg-card"
          style={{ left, top, width: right - left, height: bottom - top }}
        />
      ))}
      {[...corners].map(([key, { x, y }]) => (
        <MeetingPillTextTileDot key={key} x={x} y={y} />
      ))}
    </>
  )
}

const MeetingPillTextTileDot = ({ x, y }: { readonly x: number; readonly y: number }) => (
  <span
    className="pointer-events-none absolute -translate-1/2 bg-current"
    style={{
      left: x,
      top: y,
      width: MEETING_PILL_TEXT_TILE_DOT_SIZE,
      height: MEETING_PILL_TEXT_TILE_DOT_SIZE
    }}
  />
)
