/*
 * Runs one fixed list of keys through `findPlaceAfterKey` for each kind of walk and compares all
 * the answers at once.
 */
import { expect, it } from "vitest"
import { findPlaceAfterKey, type KeyWalk } from "./findPlaceAfterKey.ts"

/**
 * Each `leads` below answers these keys in this order, so a key added here needs a number in every
 * row. The last one means nothing to a walk and gives null.
 */
const keys = ["ArrowUp", "ArrowDown", "ArrowLeft", "ArrowRight", "Home", "End", "a"]
/** On the third of four. */
const third = { from: 2, count: 4 }

it.each<{ where: string; walk: KeyWalk; leads: readonly (number | null)[] }>([
  { where: "a row or column", walk: third, leads: [1, 3, 1, 3, 0, 3, null] },
  {
    where: "a column",
    walk: { ...third, orientation: "vertical" },
    leads: [1, 3, null, null, 0, 3, null]
  },
  {
    where: "a row",
    walk: { ...third, orientation: "horizontal" },
    leads: [null, null, 1, 3, 0, 3, null]
  },
  {
    where: "a row from right to left",
    walk: { ...third, orientation: "horizontal", isRightToLeft: true },
    leads: [null, null, 3, 1, 0, 3, null]
  },
  { where: "the end", walk: { from: 3, count: 4 }, leads: [2, 3, 2, 3, 0, 3, null] },
  {
    where: "the end of a ring",
    walk: { from: 3, count: 4, isRing: true },
    leads: [2, 0, 2, 0, 0, 3, null]
  },
  {
    where: "outside of a ring",
    walk: { from: -1, count: 4, isRing: true },
    leads: [3, 0, 3, 0, 0, 3, null]
  },
  {
    where: "an empty list",
    walk: { from: -1, count: 0 },
    leads: [null, null, null, null, null, null, null]
  }
])("leads on in $where", ({ walk, leads }) => {
  // From -1 in a ring of 4, ArrowUp gives max(-1, 0) - 1 = -1, and (-1 + 4) % 4 = 3, the last
  // place.
  expect(keys.map((key) => findPlaceAfterKey(key, walk))).toEqual(leads)
})
