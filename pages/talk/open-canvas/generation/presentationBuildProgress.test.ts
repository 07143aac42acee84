/*
 * Checks the equality of progress reports by laying small changes over one shared report.
 */
import { expect, it } from "vitest"
import {
  isSamePresentationBuildProgress,
  type PresentationBuildProgress
} from "./presentationBuildProgress.ts"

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

// [1, 2] against [12] guards the separator: joined without one, both would read "12".
it.each([
  { change: {}, isSame: true },
  { change: { isReconnecting: false, reviewedSlides: [1, 2] }, isSame: true },
  { change: { isReconnecting: true }, isSame: false },
  { change: { reviewedSlides: [12] }, isSame: false },
  { change: { currentSlide: 3 }, isSame: false }
])("sees whether a deck has gone on: $change", ({ change, isSame }) => {
  expect(isSamePresentationBuildProgress(progress, { ...progress, ...change })).toBe(isSame)
  // Null differs from a report but equals itself, whatever the row changes.
  expect(isSamePresentationBuildProgress(null, progress)).toBe(false)
  expect(isSamePresentationBuildProgress(null, null)).toBe(true)
})
