/*
 * Arrows, chevrons and carets, as path strings for `drawIcon`. Straight arrows have the shaft as
 * accent and the head as lines; where a line, frame or turn matters more, the roles differ. Shapes
 * that point along the text set `followsText`, so that they turn round in right-to-left text;
 * purely vertical and rotating ones leave it out.
 */
import { drawIcon } from "./drawIcon.tsx"
import { circle, square } from "./pieces.ts"

/**
 * The shaft stops two units short of the tip, at 7 against 5, so that its end does not stick out
 * of the head. The other three plain arrows do the same.
 */
export const IconArrowUp = drawIcon({ accent: "M12 19V7", lines: "M6 11l6-6 6 6" })
export const IconArrowDown = drawIcon({ accent: "M12 5v12", lines: "M6 13l6 6 6-6" })
export const IconArrowLeft = drawIcon({
  accent: "M19 12H7",
  lines: "M11 6l-6 6 6 6",
  followsText: true
})
export const IconArrowRight = drawIcon({
  accent: "M5 12h12",
  lines: "M13 6l6 6-6 6",
  followsText: true
})
export const IconArrowUpRight = drawIcon({
  accent: "M7 17l9-9",
  lines: "M8 7h9v9",
  followsText: true
})
/**
 * Here the line lies ahead of the tip; in the "From" icons below it lies behind the shaft.
 */
export const IconArrowUpToLine = drawIcon({ accent: "M4 4h16", lines: "M12 20V11M7 14l5-5 5 5" })
export const IconArrowUpFromLine = drawIcon({ accent: "M4 20h16", lines: "M12 15V6M7 9l5-5 5 5" })
export const IconArrowDownFromLine = drawIcon({ accent: "M4 4h16", lines: "M12 9v9M7 15l5 5 5-5" })
export const IconArrowRightFromLine = drawIcon({
  accent: "M4 4v16",
  lines: "M9 12h9M15 7l5 5-5 5",
  followsText: true
})
export const IconArrowTrendUp = drawIcon({
  accent: "M14 8h6v6",
  lines: "M4 16l5-5 4 4 6-6",
  followsText: true
})
export const IconArrowTurnLeft2 = drawIcon({
  accent: "M9 4L4 9l5 5",
  lines: "M6 9h8.5a5 5 0 0 1 0 10H8",
  followsText: true
})
/**
 * `IconArrowTurnLeft2` mirrored: each x becomes 24 - x, and the arc's sweep flag changes from 1 to
 * 0 with it.
 */
export const IconArrowTurnRight2 = drawIcon({
  accent: "M15 4l5 5-5 5",
  lines: "M18 9H9.5a5 5 0 0 0 0 10H16",
  followsText: true
})
export const IconArrowTurnUp = drawIcon({
  accent: "M10 10l5-5 5 5",
  lines: "M4 19h11V7",
  followsText: true
})
export const IconArrowsFilter = drawIcon({
  accent: "M8 5v12M4 15l4 4 4-4",
  lines: "M16 19V7M12 9l4-4 4 4"
})
/**
 * The heads have their corners near the middle, at (14, 10) and (10, 14). `IconExpand` puts them
 * at the outer corners, (20, 4) and (4, 20).
 */
export const IconArrowsReduceDiagonal = drawIcon({
  accent: "M20 4l-5 5M14 5v5h5",
  lines: "M4 20l5-5M5 14h5v5"
})
export const IconExpand = drawIcon({
  accent: "M14 10l5-5M14 4h6v6",
  lines: "M10 14l-5 5M10 20H4v-6"
})
export const IconChevronMaximizeDiagonal = drawIcon({ accent: "M12 5h7v7", lines: "M12 19H5v-7" })
export const IconChevronMinimizeDiagonal = drawIcon({ accent: "M14 4v6h6", lines: "M10 20v-6H4" })
/**
 * Filled triangles with their right angles near the middle, at (13, 11) and (11, 13).
 */
export const IconCaretMinimizeDiagonal = drawIcon({ solid: "M13 3v8h8zM11 21v-8H3z" })
/**
 * The tips point away from each other, at y 4 and y 20.
 */
export const IconChevronExpandY = drawIcon({ accent: "M7 9l5-5 5 5", lines: "M7 15l5 5 5-5" })
export const IconChevronUpSm = drawIcon({ lines: "M7 14l5-5 5 5" })
export const IconChevronDownSm = drawIcon({ lines: "M7 10l5 5 5-5" })
export const IconChevronLeftSm = drawIcon({ lines: "M14 7l-5 5 5 5", followsText: true })
export const IconChevronRightSm = drawIcon({ lines: "M10 7l5 5-5 5", followsText: true })
/**
 * Larger than the `Sm` one: 7 by 14 units instead of 5 by 10.
 */
export const IconChevronRight = drawIcon({ lines: "M9 5l7 7-7 7", followsText: true })
export const IconSquareChevronUp = drawIcon({ accent: square, lines: "M8 14l4-4 4 4" })
export const IconCircleArrowUp = drawIcon({
  accent: circle,
  lines: "M12 16v-6M8.5 11.5L12 8l3.5 3.5"
})
export const IconCircleArrowRight = drawIcon({
  accent: circle,
  lines: "M8 12h6M12.5 8.5L16 12l-3.5 3.5",
  followsText: true
})
export const IconSquareArrowUpRight = drawIcon({
  accent: square,
  lines: "M9 15l5-5M9.5 9H15v5.5",
  followsText: true
})
export const IconShareUpRight = drawIcon({
  accent: "M9 5H4v15h15v-5",
  lines: "M9 15c0-5 3-8 8-8h1M16 3l4 4-4 4",
  followsText: true
})
export const IconRepeat3 = drawIcon({
  accent: "M4 11V7h13M16 4l3 3-3 3",
  lines: "M20 13v4H7M8 14l-3 3 3 3"
})
export const IconMerge2 = drawIcon({
  lines: "M4 6h3l6 6h5M4 18h3l6-6M16 8l4 4-4 4",
  followsText: true
})
export const IconConversion = drawIcon({
  accent: "M4 7h9M20 17h-9",
  solid: "M13 2.5l8 4.5-8 4.5zM11 12.5v9L3 17z"
})
export const IconArrowRotateClockwise = drawIcon({
  accent: "M19 3v5h-5",
  lines: "M19 12a7 7 0 1 1-2.5-5.4"
})
/**
 * The clockwise icon mirrored, so the sweep flag is 0 here and 1 there.
 */
export const IconArrowRotateAnticlockwise = drawIcon({
  accent: "M5 3v5h5",
  lines: "M5 12a7 7 0 1 0 2.5-5.4"
})
export const IconClockRotateClockwise2 = drawIcon({
  accent: "M12 8.5V12l2.5 1.5",
  lines: "M20 12a8 8 0 1 1-3-6.2M20 3v5h-5"
})
