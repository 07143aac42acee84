/*
 * Fills a new map with the edges, centre, sides and side fractions of a box, and with fixed angles
 * that don't depend on it. Each call makes its own map, since `evaluateCustomGuides` adds a
 * shape's guides to it.
 */
import { FULL_TURN } from "./evaluateFormula.ts"

const SIDE_DIVISORS = [2, 3, 4, 5, 6, 8, 10, 12, 32]
const SHORT_SIDE_DIVISORS = [2, 4, 6, 8, 16, 32]

/** The guides that every box has, whatever is drawn in it. */
export function builtinGuides(width: number, height: number): Map<string, number> {
  const shortSide = Math.min(width, height)
  const guides = new Map([
    ["l", 0],
    ["t", 0],
    ["r", width],
    ["w", width],
    ["b", height],
    ["h", height],
    ["hc", width / 2],
    ["vc", height / 2],
    ["ss", shortSide],
    ["ls", Math.max(width, height)],
    ["cd2", FULL_TURN / 2],
    ["cd4", FULL_TURN / 4],
    ["cd8", FULL_TURN / 8],
    ["3cd4", (3 * FULL_TURN) / 4],
    ["3cd8", (3 * FULL_TURN) / 8],
    ["5cd8", (5 * FULL_TURN) / 8],
    ["7cd8", (7 * FULL_TURN) / 8]
  ])
  for (const divisor of SIDE_DIVISORS) {
    guides.set(`wd${divisor}`, width / divisor)
    guides.set(`hd${divisor}`, height / divisor)
  }
  // For 800 by 400 the short side is 400, so `ssd8` is 50, while `wd8` is 100.
  for (const divisor of SHORT_SIDE_DIVISORS) guides.set(`ssd${divisor}`, shortSide / divisor)
  return guides
}
