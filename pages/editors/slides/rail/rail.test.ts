/*
 * Checks the plain functions behind the rail: which slide comes next after a change, which order
 * is shown during a move, and where keys lead. Slides are written as strings with one letter each.
 */
import { describe, expect, it } from "vitest"
import { computeKeyboardMove, targetIndex } from "./railKeys.ts"
import {
  announcedSlideNumber,
  presentationSlideFocusAfter,
  type SlideIntent
} from "./slideFocus.ts"
import { applyOptimisticOrder, moveSlideBlock } from "./slideOrder.ts"

const slidesOf = (ids: string) => Array.from(ids, (slideId) => ({ slideId }))

describe("after a change of slides", () => {
  const add = { kind: "slide.add", placement: "insert" } as const
  // Deleting e, the fifth of five, goes on with min(5, 4) = 4 but reads out 5, the number it had.
  // Deleting d and e goes on with min(4, 3) = 3. An unknown slide gives null, and then no
  // announcement is checked.
  it.each<{ intent: SlideIntent; focus: number | null; announced?: number }>([
    { intent: { ...add, afterSlideId: "b" }, focus: 3, announced: 3 },
    { intent: { ...add, afterSlideId: "gone" }, focus: null },
    { intent: { kind: "slide.delete", slideId: "e" }, focus: 4, announced: 5 },
    { intent: { kind: "slide.deleteMany", slideIds: ["d", "e"] }, focus: 3, announced: 3 },
    { intent: { kind: "slide.move", slideId: "a", toSlideNumber: 4 }, focus: 4, announced: 4 },
    { intent: { kind: "slide.duplicateMany", slideIds: ["b", "c"] }, focus: 3, announced: 3 }
  ])("$intent goes on with slide $focus", ({ intent, focus, announced }) => {
    const before = slidesOf("abcde")
    expect(presentationSlideFocusAfter(intent, before)).toBe(focus)
    if (focus) expect(announcedSlideNumber(intent, focus, before)).toBe(announced)
  })
})

it("shows the order of a move until the deck has another than the move began with", () => {
  const optimistic = {
    baseIds: ["a", "b", "c"],
    orderIds: moveSlideBlock(["a", "b", "c"], ["a"], 3)
  }
  const shown = (ids: string) =>
    applyOptimisticOrder(slidesOf(ids), optimistic).map(({ slideId }) => slideId)
  // Only "abc" equals baseIds, so only there the moved order bca is shown. Another order, an added
  // slide or a missing one each bring back the deck's own.
  expect(["abc", "bac", "abcd", "ab"].map((ids) => shown(ids).join(""))).toEqual([
    "bca",
    "bac",
    "abcd",
    "ab"
  ])
})

// move counts from 1 and focus from 0. ArrowLeft from the first slide gives no move, but -1 as
// focus; from right to left its step turns into 1. End leads the focus to 5 - 1 = 4 and moves
// nothing.
it.each([
  { key: "ArrowLeft", direction: "ltr", move: null, focus: -1 },
  { key: "ArrowLeft", direction: "rtl", move: 2, focus: 1 },
  { key: "ArrowDown", direction: "rtl", move: 2, focus: 1 },
  { key: "End", direction: "ltr", move: null, focus: 4 },
  { key: "a", direction: "ltr", move: null, focus: undefined }
] as const)("$key from the first of five slides, $direction", ({ key, direction, move, focus }) => {
  expect(computeKeyboardMove(1, key, 5, direction)).toBe(move)
  expect(targetIndex(key, 0, 5, direction)).toBe(focus)
})
