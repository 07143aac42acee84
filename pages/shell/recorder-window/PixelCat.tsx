/*
 * Draws the current frame as an SVG, one square for each "#" in its rows of text.
 */
import { useCatFrame } from "./useCatFrame.ts"

/**
 * Screen pixels for one cell: 12 columns would be 24 wide.
 */
const PIXEL_SIZE = 2

/** Waits for as long as nobody listens. */
export function PixelCat() {
  const frame = useCatFrame()
  // The first row sets the width, so a frame needs at least one row.
  const [columnCount, rowCount] = [frame[0]!.length, frame.length]
  return (
    <svg
      aria-hidden
      viewBox={`0 0 ${columnCount} ${rowCount}`}
      width={columnCount * PIXEL_SIZE}
      height={rowCount * PIXEL_SIZE}
      shapeRendering="crispEdges"
      fill="currentColor"
    >
      {frame.flatMap((row, y) =>
        Array.from(row, (pixel, x) =>
          // oxlint-disable-next-line react/no-array-index-key -- a pixel is its place
          pixel === "#" ? <Square key={`${x} ${y}`} x={x} y={y} /> : null
        )
      )}
    </svg>
  )
}

const Square = (place: { readonly x: number; readonly y: number }) => (
  <rect {...place} width={1} height={1} />
)
