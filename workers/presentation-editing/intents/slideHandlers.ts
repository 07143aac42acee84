/*
 * Turns requests about whole slides into editor commands that name each slide by the path of its
 * part. Requests for one slide and for many share their code, the former as a list of one. Moves
 * are worked out against a running copy of the slide order, so their commands must run in the
 * order in which they are returned.
 */
import type { EditorCommand, PptxSourceModel } from "#engines/presentation/index.ts"
import { requireSlide } from "../targets.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

type SlideKind =
  | "slide.add"
  | "slide.duplicate"
  | "slide.duplicateMany"
  | "slide.delete"
  | "slide.deleteMany"
  | "slide.move"
  | "slide.moveMany"
  | "slide.notes"

export const slideHandlers: IntentHandlers<SlideKind> = {
  "slide.add": ({ document }, { afterSlideId }) => [
    {
      kind: "addSlide",
      after: afterSlideId === null ? null : requireSlide(document, afterSlideId).partPath
    }
  ],
  "slide.duplicate": ({ document }, { slideId }) => forEach("duplicateSlide", document, [slideId]),
  "slide.duplicateMany": ({ document }, { slideIds }) =>
    forEach("duplicateSlide", document, slideIds),
  "slide.delete": ({ document }, { slideId }) => forEach("deleteSlide", document, [slideId]),
  "slide.deleteMany": ({ document }, { slideIds }) => forEach("deleteSlide", document, slideIds),
  "slide.move": ({ document }, { slideId, toSlideNumber }) =>
    moveSlides(document, [slideId], toSlideNumber),
  "slide.moveMany": ({ document }, { slideIds, toSlideNumber }) =>
    moveSlides(document, slideIds, toSlideNumber),
  "slide.notes": ({ document }, { slideId, text }) => [
    { kind: "setSlideNotes", partPath: requireSlide(document, slideId).partPath, text }
  ]
}

/**
 * Commands follow the order of the ids, and an id that is given twice yields two commands.
 */
const forEach = (
  kind: "duplicateSlide" | "deleteSlide",
  document: PptxSourceModel,
  slideIds: readonly string[]
): readonly EditorCommand[] =>
  slideIds.map((slideId) => ({ kind, partPath: requireSlide(document, slideId).partPath }))

/** They end up together, in the order that they had, and the first of them has that number. */
function moveSlides(
  document: PptxSourceModel,
  slideIds: readonly string[],
  toSlideNumber: number
): readonly EditorCommand[] {
  // As a set, so that a slide named twice moves once.
  const moved = new Set(slideIds.map((slideId) => requireSlide(document, slideId).partPath))
  const { slidePartPaths } = document.presentation
  const others = slidePartPaths.filter((path) => !moved.has(path))
  // The slide that the moved ones will follow. Of A B C D E, moving B and D to number 3 leaves A C
  // E, and min(2, 3) - 1 = 1 finds C. Number 1 finds nothing, which means the front, and a number
  // past the end stops at the last of the others.
  let before = others[Math.min(toSlideNumber - 1, others.length) - 1]
  let current = slidePartPaths
  // Each goes behind the one before it, and no other slide moves: those stay in their sections.
  return slidePartPaths
    .filter((path) => moved.has(path))
    .map((partPath) => {
      // The index counts without the slide itself. In that example B goes to 2, behind C in A C D
      // E, and then D to 3, behind B in A C B E. A slide that is in place already still gets its
      // command.
      const rest = current.filter((path) => path !== partPath)
      const toIndex = before === undefined ? 0 : rest.indexOf(before) + 1
      current = rest.toSpliced(toIndex, 0, partPath)
      before = partPath
      return { kind: "reorderSlide", partPath, toIndex }
    })
}
