/*
 * Draws windows, sidebars and page layouts through drawIcon. The accent layer typically marks the
 * part an icon is about, such as a side pane or one tile, and the lines complete the frame around
 * it.
 */
import { drawIcon } from "./drawIcon.tsx"
import { cutScreen, plusSign, sparkleSign, square, windowButtons } from "./pieces.ts"

export const IconWindowSparkle = drawIcon({
  accent: cutScreen,
  lines: windowButtons,
  solid: sparkleSign
})
/**
 * The frame ends at 8.5, 19 and at 20, 9, which leaves room for the bug: with its legs it covers
 * 11 to 21 across.
 */
export const IconWindowBug = drawIcon({
  accent: "M16 12a3 3 0 0 1 3 3v2.5a3 3 0 0 1-6 0V15a3 3 0 0 1 3-3z",
  lines: `M8.5 19H4V5h16v4${windowButtons}M11 16h2M19 16h2M11.5 21l2-1.5M20.5 21l-2-1.5M11.5 11.5l2 1.5M20.5 11.5l-2 1.5`
})
export const IconWindowResizeY = drawIcon({
  accent: "M9 10l3-3 3 3M9 14l3 3 3-3",
  lines: "M4 4h16M4 20h16"
})
export const IconMaximizeWindow = drawIcon({ accent: "M7 7h10v10H7z" })
export const IconMinimizeWindow = drawIcon({ accent: "M5 12h14" })
export const IconSidebarLeft = drawIcon({
  accent: "M4 5h6v14H4z",
  lines: "M10 5h10v14H10",
  followsText: true
})
/**
 * The chevron runs from 16 back to 13.5 and so points at the pane; in IconSidebarLeftShow it runs
 * from 14 to 16.5, away from it.
 */
export const IconSidebarLeftHide = drawIcon({
  accent: "M4 5h6v14H4z",
  lines: "M10 5h10v14H10M16 9.5L13.5 12l2.5 2.5",
  followsText: true
})
export const IconSidebarLeftShow = drawIcon({
  accent: "M4 5h6v14H4z",
  lines: "M10 5h10v14H10M14 9.5l2.5 2.5-2.5 2.5",
  followsText: true
})
export const IconApplications = drawIcon({
  accent: "M14 4h6v6h-6z",
  lines: "M4 8h6v6h6v6H4zM4 14h6v6"
})
export const IconRectLayoutGrid4 = drawIcon({
  accent: "M4 5h8v7H4z",
  lines: "M12 5h8v14H4v-7M12 12v7M12 12h8"
})
export const IconSquareLayoutGrid5 = drawIcon({
  accent: "M4 4h16v5.5H4z",
  lines: "M4 9.5V20h16V9.5M4 14.5h16M12 9.5V20"
})
export const IconSquareTimeline = drawIcon({ accent: square, lines: "M8 8h4M10.5 12h4M13 16h3" })
export const IconSquareKanban = drawIcon({ accent: square, lines: "M8 8v8M12 8v3M16 8v5" })
/**
 * The second layer shows only its left edge and ends at 10, 18.7, as the plus begins at 14.
 */
export const IconLayersPlus = drawIcon({
  accent: "M12 4l8 5-8 5-8-5z",
  lines: `M4 15l6 3.7${plusSign}`
})
export const IconSquarePaintbrush = drawIcon({
  accent: "M13 11c-2.5-.5-4.5 1-4.5 4.5 3.5 0 5-2 4.5-4.5z",
  lines: "M12 5H5v14h14v-7M20 4l-6 6"
})
