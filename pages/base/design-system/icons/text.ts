/*
 * Draws the icons for text styles, alignment, lists, code, quotes and tables. All are plain calls
 * of drawIcon with path data, and the accent often picks out what tells a variant from its
 * siblings, such as the short rows of an alignment or the new column of a table. Where two shapes
 * touch, as in IconTable, one layer draws the shared edge and the other path is left open there.
 */
import { drawIcon } from "./drawIcon.tsx"
import { plusSign, screen, square } from "./pieces.ts"

export const IconText = drawIcon({ lines: "M5 8V5h14v3M12 5v14M9 19h6" })
export const IconTypography = drawIcon({ lines: "M6 4h12M12 4v11M4 20h16" })
export const IconTypeScale = drawIcon({
  accent: "M16 14h4v4h-4z",
  lines: "M4 18L9 6l5 12M6 14h6M16 10h4v4"
})
export const IconTextSizeDecrease = drawIcon({
  accent: "M17.5 6v10M14.5 15l3 3 3-3",
  lines: "M3.5 18l4-12 4 12M5.5 14h4"
})
export const IconTextSizeIncrease = drawIcon({
  accent: "M17.5 18V8M14.5 10.5l3-3 3 3",
  lines: "M3.5 18l4-12 4 12M5.5 14h4"
})
/**
 * The lower bowl is closed and supplies the bar at y = 12; the upper one ends on that bar at 12.5,
 * 12.
 */
export const IconTextBold = drawIcon({
  accent: "M8 12h5.5a4 4 0 0 1 0 8H8z",
  lines: "M8 12V4h4.5a4 4 0 0 1 0 8"
})
export const IconTextItalic = drawIcon({ lines: "M10 4h8M6 20h8M14.5 4l-5 16" })
export const IconTextUnderline = drawIcon({ accent: "M5 20h14", lines: "M7 4v6a5 5 0 0 0 10 0V4" })
/**
 * In this icon and the next three, the full rows stand at 5 and 14 and the accent rows at 9.5 and
 * 18.5. They differ only in the reach of the accent rows: 4 to 13 here, then 8 to 16, 11 to 20 and
 * 4 to 20.
 */
export const IconTextAlignLeft = drawIcon({ accent: "M4 9.5h9M4 18.5h9", lines: "M4 5h16M4 14h16" })
export const IconTextAlignCenter = drawIcon({
  accent: "M8 9.5h8M8 18.5h8",
  lines: "M4 5h16M4 14h16"
})
export const IconTextAlignRight = drawIcon({
  accent: "M11 9.5h9M11 18.5h9",
  lines: "M4 5h16M4 14h16"
})
export const IconTextAlignJustify = drawIcon({
  accent: "M4 9.5h16M4 18.5h16",
  lines: "M4 5h16M4 14h16"
})
export const IconTextAlignJustify2 = drawIcon({
  accent: "M4 18.5h9",
  lines: "M4 5h16M4 9.5h16M4 14h16"
})
export const IconHashtag = drawIcon({ lines: "M9 4L7 20M17 4l-2 16M4 8h16M4 16h16" })
export const IconBracketsSquare = drawIcon({ lines: "M9 4H5v16h4M15 4h4v16h-4" })
export const IconCode = drawIcon({ lines: "M8 7l-5 5 5 5M16 7l5 5-5 5M13.5 5l-3 14" })
export const IconConsole = drawIcon({ accent: "M13 19h7", lines: "M5 6l6 6-6 6" })
export const IconSquareTerminal = drawIcon({
  accent: screen,
  lines: "M8 9l2.5 2.5L8 14M13.5 14H16"
})
export const IconOpeningQuotationMark = drawIcon({
  accent: "M4 13h5v5H4z",
  lines: "M4 13c0-4 1-6 4-7M14 13c0-4 1-6 4-7M14 13h5v5h-5z"
})
export const IconQuote = drawIcon({
  accent: "M5 6h5v5H5z",
  lines: "M10 11c0 4-1 6-4 7M20 11c0 4-1 6-4 7M15 6h5v5h-5z"
})
/**
 * The square caps turn each h0 into a dot two units wide. Passed as dots instead, they would be
 * three wide.
 */
export const IconBorder = drawIcon({
  accent: "M12 8h0M12 12h0M12 16h0M8 12h0M16 12h0",
  lines: square
})
export const IconTable = drawIcon({ accent: "M4 5h16v5H4z", lines: "M4 10v9h16v-9M10 10v9" })
export const IconTableCols2 = drawIcon({
  accent: "M4 5h8v14H4z",
  lines: "M12 5h8v14h-8M7.5 10h1M15.5 10h1"
})
export const IconTableColNewRight = drawIcon({
  accent: "M18.5 9.5v5M16 12h5",
  lines: "M4 4h7v16H4zM4 12h7"
})
export const IconTableRowNewBottom = drawIcon({
  accent: "M12 16v5M9.5 18.5h5",
  lines: "M4 4h16v7H4zM12 4v7"
})
export const IconGrid = drawIcon({
  accent: "M4 4h6v6H4z",
  lines: "M14 4h6v6h-6zM4 14h6v6H4zM14 14h6v6h-6z"
})
/**
 * The plus covers 14 to 20 both ways, just where IconGrid has its fourth cell.
 */
export const IconGridPlus = drawIcon({
  accent: "M4 4h6v6H4z",
  lines: `M14 4h6v6h-6zM4 14h6v6H4z${plusSign}`
})
export const IconGrid3x3 = drawIcon({
  accent: "M9.5 4v16M14.5 4v16M4 9.5h16M4 14.5h16",
  lines: square
})
export const IconOrderedList = drawIcon({
  accent: "M4 5h1v5M4 14h3v3H4v3h3",
  lines: "M11 7h9M11 17h9"
})
export const IconUnorderedList3 = drawIcon({
  dots: "M4.5 4.5h0M4.5 12h0M4.5 19.5h0",
  lines: "M10 5h10M10 12h10M10 19h10"
})
export const IconPilcrow = drawIcon({ lines: "M19 4H9a4 4 0 0 0 0 8h2M11 4v16M16 4v16" })
