import type { OpenFence } from "./updateOpenFence.ts"

/** In pixels, as answers are drawn at the usual size of text. */
const BLANK_LINE_HEIGHT_PX = 12
export const DEFAULT_LINE_HEIGHT_PX = 24
const TABLE_ROW_HEIGHT_PX = 37
const HEADING_HEIGHT_PX = 44
const PICTURE_HEIGHT_PX = 320
export const ESTIMATED_CHARACTERS_PER_LINE = 80

/** How high a line of markdown will be, in pixels, before anything is drawn. */
export const estimateLineHeight = (line: string, openFence: OpenFence | null): number =>
  getHeightOfUnwrappedLine(line, openFence) ??
  Math.max(1, Math.ceil(line.length / ESTIMATED_CHARACTERS_PER_LINE)) * DEFAULT_LINE_HEIGHT_PX

/** Null for text, which takes as many lines as it needs. */
export function getHeightOfUnwrappedLine(line: string, openFence: OpenFence | null): number | null {
  if (line.trim() === "") return BLANK_LINE_HEIGHT_PX
  if (openFence?.kind === "code") return DEFAULT_LINE_HEIGHT_PX
  if (/^\s{0,3}#{1,6}\s/.test(line)) return HEADING_HEIGHT_PX
  if (/^\s*\|/.test(line)) return TABLE_ROW_HEIGHT_PX
  return hasPicture(line) ? PICTURE_HEIGHT_PX : null
}

/** Reads the line once: a pattern would begin anew at each sign that could open a picture. */
function hasPicture(line: string): boolean {
  if (/<img\b/i.test(line)) return true
  let start = line.indexOf("![")
  while (start >= 0) {
    const end = line.indexOf("]", start + 2)
    if (end < 0) return false
    if (line[end + 1] === "(") return line.includes(")", end + 2)
    start = line.indexOf("![", end + 1)
  }
  return false
}
