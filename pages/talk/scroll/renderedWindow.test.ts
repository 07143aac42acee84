/*
 * Checks with plain string keys, and without rendering, how much of a conversation is left out at
 * first and when items count as added in front.
 */
import { expect, it } from "vitest"
import {
  isPrepended,
  OPENING_ITEM_COUNT,
  openingUnrenderedItemCount,
  REVEALED_ITEM_COUNT
} from "./renderedWindow.ts"

const keys = Array.from({ length: 100 }, (_, index) => `item ${index}`)
/**
 * Index 88 of 100: at least the latest 12 are rendered.
 */
const openingStart = 100 - OPENING_ITEM_COUNT
/**
 * Index 60: at most the latest 40 are rendered at first, so `item 3` is left out although it is
 * active.
 */
const earliestStart = 100 - REVEALED_ITEM_COUNT

it.each([
  { when: "nothing is active", active: null, placed: null, unrendered: openingStart },
  {
    when: "the active exchange is among the last",
    active: "item 95",
    placed: null,
    unrendered: openingStart
  },
  { when: "the active exchange began earlier", active: "item 70", placed: null, unrendered: 70 },
  {
    when: "the placed item is earlier still",
    active: "item 70",
    placed: "item 65",
    unrendered: 65
  },
  {
    when: "the active exchange is far back",
    active: "item 3",
    placed: null,
    unrendered: earliestStart
  },
  {
    when: "the active exchange has gone",
    active: "item 700",
    placed: null,
    unrendered: openingStart
  }
])("leaves out what is not needed at first when $when", ({ active, placed, unrendered }) => {
  expect(openingUnrenderedItemCount(keys, active, placed)).toBe(unrendered)
})

it("renders all of a short conversation", () => {
  // Both differences are negative here, 2 - 12 and 2 - 40, and are raised to 0.
  expect(openingUnrenderedItemCount(["a", "b"])).toBe(0)
})

// What follows the anchor doesn't count, so `x` and `y` change nothing. `b d` fails because `c`
// came between: `d` moved by two, `b` by one.
it.each([
  { now: "a b c d", before: "c d", anchor: "d", is: true },
  { now: "a b c d x", before: "c d y", anchor: "d", is: true },
  { now: "a c d", before: "b c d", anchor: "d", is: false },
  { now: "a b c d", before: "b d", anchor: "d", is: false },
  { now: "c d", before: "c d", anchor: "d", is: false },
  { now: "a b c", before: "c d", anchor: "d", is: false }
])("tells whether items came before $anchor: $before, then $now", ({ now, before, anchor, is }) => {
  expect(isPrepended(now.split(" "), before.split(" "), anchor)).toBe(is)
})
