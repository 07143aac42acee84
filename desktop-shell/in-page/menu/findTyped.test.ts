/*
 * Checks in one table where typed letters lead in a menu of five labels.
 */
import { expect, it } from "vitest"
import { findTyped } from "./findTyped.ts"

const labels = ["Copy", "Cut", "Paste", "Crop", "Élargir"]

// A repeated letter searches after the active entry: "cc" at 1 tries 2, then finds 3. Different
// letters start at it, so "co" stays at 0.
it.each([
  { typed: "p", active: -1, found: 2 },
  { typed: "c", active: 0, found: 1 },
  { typed: "cc", active: 1, found: 3 },
  { typed: "c", active: 3, found: 0 },
  { typed: "cr", active: 0, found: 3 },
  { typed: "co", active: 0, found: 0 },
  { typed: "é", active: 2, found: 4 },
  { typed: "x", active: 2, found: -1 }
])("typing $typed at entry $active finds entry $found", ({ typed, active, found }) => {
  expect(findTyped(labels, typed, active)).toBe(found)
})
