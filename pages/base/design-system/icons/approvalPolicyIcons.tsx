/*
 * Turns pictures written as rows of text into icons. `drawPixels` runs once for each picture as
 * the module loads and returns a component that draws the finished path. It is a function
 * declaration, so the constants above it can already call it.
 */
import { Icon, type IconProps } from "./Icon.tsx"

// How much a session may do before it asks, in pixels: each sign is 12 by 12 of them.

export const AutoApprovePixelIcon = drawPixels([
  "............",
  "............",
  "..x.....x...",
  "..xx....xx..",
  "..xxx...xxx.",
  "..xxxx..xxxx",
  "..xxx...xxx.",
  "..xx....xx..",
  "..x.....x...",
  "............",
  "............"
])

export const SmartApprovePixelIcon = drawPixels([
  ".....x......",
  ".....x......",
  "....xxx.....",
  "..xxxxxxx...",
  "....xxx.....",
  ".....x....x.",
  ".....x...xxx",
  "..........x.",
  "...x........",
  "..xxx.......",
  "...x........"
])

export const AcceptEditsPixelIcon = drawPixels([
  ".........xx.",
  "........xxxx",
  ".......xxxx.",
  "......xxxx..",
  ".....xxxx...",
  "....xxxx....",
  "...xxxx.....",
  "..xxxx......",
  ".xxxx.......",
  ".xxx........",
  ".xx........."
])

export const AskPixelIcon = drawPixels([
  "............",
  "...xxxxxx...",
  "..xx....xx..",
  "........xx..",
  ".......xx...",
  "......xx....",
  ".....xx.....",
  ".....xx.....",
  "............",
  ".....xx.....",
  ".....xx....."
])

/** @__NO_SIDE_EFFECTS__ */
function drawPixels(rows: readonly string[]) {
  // Neighbouring x's in a row become one bar, at two units a pixel. In row 3 of the first picture,
  // "..xx....xx.." gives M4 6h4v2h-4z and M16 6h4v2h-4z.
  const runs = rows.flatMap((row, y) =>
    Array.from(row.matchAll(/x+/g), ({ index, 0: run }) => {
      const width = 2 * run.length
      return `M${2 * index} ${2 * y}h${width}v2h${-width}z`
    })
  )
  return function PixelIcon(props: IconProps) {
    // The props come last, so a caller can override `shapeRendering`.
    return (
      <Icon shapeRendering="crispEdges" {...props}>
        <path fill="currentColor" data-stroke="none" d={runs.join("")} />
      </Icon>
    )
  }
}
