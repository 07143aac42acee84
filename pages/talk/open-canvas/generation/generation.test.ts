/*
 * Checks when two progress reports count as equal, and which hint a report leads to. Both tables
 * lay small changes over one shared report, so a row names just what matters to it.
 */
import { expect, it } from "vitest"
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import { getBuildHint } from "./getBuildHint.ts"
import { isSamePresentationBuildProgress } from "./isSamePresentationBuildProgress.ts"

/**
 * isReconnecting is left out on purpose of the comparison: a row that sets it to false must still
 * be equal.
 */
const progress: PresentationBuildProgress = {
  stage: "review",
  isRevising: false,
  slideCount: 12,
  currentSlide: null,
  deckPath: "deck.json",
  deckVersion: 1,
  reviewedSlides: [1, 2],
  warnedSlides: []
}

// The second row brings a new array with the same numbers, so it passes only while contents are
// compared and not references.
it.each([
  { change: {}, isSame: true },
  { change: { isReconnecting: false, reviewedSlides: [1, 2] }, isSame: true },
  { change: { isReconnecting: true }, isSame: false },
  { change: { reviewedSlides: [12] }, isSame: false },
  { change: { currentSlide: 3 }, isSame: false }
])("sees whether a deck has gone on: $change", ({ change, isSame }) => {
  expect(isSamePresentationBuildProgress(progress, { ...progress, ...change })).toBe(isSame)
  expect(isSamePresentationBuildProgress(null, progress)).toBe(false)
  expect(isSamePresentationBuildProgress(null, null)).toBe(true)
})

/** Says the key, and what is put into its text. */
const t = ((key: string, values?: object) =>
  values ? `${key} ${JSON.stringify(values)}` : key) as Parameters<typeof getBuildHint>[1]

// The two rows with warnedSlides [2, 5] differ in currentSlide: null gives the warning with count
// 2, while 5 brings the status back.
it.each([
  { change: null, kind: "status", text: "generating" },
  { change: { isReconnecting: true }, kind: "status", text: "build_reconnecting" },
  { change: { stage: "plan" }, kind: "status", text: "build_now_plan" },
  { change: { stage: "write" }, kind: "status", text: "build_now_write" },
  { change: { stage: "write", isRevising: true }, kind: "status", text: "build_now_revise" },
  { change: { warnedSlides: [2, 5] }, kind: "warning", text: 'build_layout_warning {"count":2}' },
  {
    change: { warnedSlides: [2, 5], currentSlide: 5 },
    kind: "status",
    text: 'build_now_review_slide {"current":5,"total":12}'
  },
  { change: { slideCount: null }, kind: "status", text: "build_now_review" }
] as const)("says how far a deck is: $text", ({ change, kind, text }) => {
  // `change &&` hands null on as it is. Spreading it would give the shared report, and the first
  // row would no longer test a missing one.
  expect(getBuildHint(change && { ...progress, ...change }, t)).toEqual({ kind, text })
})
