/*
 * Compares two progress reports by their contents, so a new object with equal fields counts as the
 * same.
 */
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"

/** Null before anything is known. */
export function isSamePresentationBuildProgress(
  a: PresentationBuildProgress | null,
  b: PresentationBuildProgress | null
): boolean {
  if (!a || !b) return a === b
  // Lists are compared as joined text, in order: [1, 2] gives "1,2", which differs from "2,1" and
  // "12".
  return (
    a.stage === b.stage &&
    a.isRevising === b.isRevising &&
    a.slideCount === b.slideCount &&
    a.currentSlide === b.currentSlide &&
    a.deckPath === b.deckPath &&
    a.deckVersion === b.deckVersion &&
    a.reviewedSlides.join() === b.reviewedSlides.join() &&
    a.warnedSlides.join() === b.warnedSlides.join() &&
    (a.isReconnecting ?? false) === (b.isReconnecting ?? false)
  )
}
