/*
 * Adds, duplicates, moves and deletes slides, adds layouts, placeholders and notes, and restores
 * parts. Most handlers just put the fields in the order that the operation takes; addPlaceholder
 * is the one that checks something first. The operation restoreParts is used without a wrapper, so
 * it has to keep taking the source and the fields of its command.
 */
import type { PartPath } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { NewShapeFrame } from "../newShapes.ts"
import { addSlide } from "../newSlides.ts"
import { addPlaceholder } from "../placeholders.ts"
import { type RestoredParts, restoreParts } from "../restoreParts.ts"
import { addSlideLayout, cloneSlideLayout } from "../slideLayouts.ts"
import { setSlideNotes } from "../slideNotes.ts"
import { deleteSlide, duplicateSlide, reorderSlide } from "../slideOperations.ts"
import type { CommandsOf } from "./Command.ts"
import { requireFrame, wholeFrame } from "./validators.ts"

/** Slides go by the paths of their parts. */
export interface SlideCommands {
  /** Null stands for the last slide, if there is any. */
  readonly addSlide: { readonly after: PartPath | null }
  readonly duplicateSlide: { readonly partPath: PartPath }
  readonly addSlideLayout: { readonly masterPartPath: PartPath; readonly name: string }
  readonly cloneSlideLayout: { readonly partPath: PartPath }
  readonly deleteSlide: { readonly partPath: PartPath }
  /** Counts from 0. */
  readonly reorderSlide: { readonly partPath: PartPath; readonly toIndex: number }
  /** Empty, or with the slide's number. Without a frame it lies where the layout has it. */
  readonly addPlaceholder: {
    readonly handle: SourceHandle
    readonly type: string
    readonly index?: number
    readonly transform?: NewShapeFrame | undefined
  }
  readonly setSlideNotes: { readonly partPath: PartPath; readonly text: string }
  /** Takes a step of a history that another session has. */
  readonly restoreParts: RestoredParts
}

export const slideCommands: CommandsOf<SlideCommands> = {
  addSlide: (source, { after }) => addSlide(source, after),
  duplicateSlide: (source, { partPath }) => duplicateSlide(source, partPath),
  addSlideLayout: (source, { masterPartPath, name }) =>
    addSlideLayout(source, masterPartPath, name),
  cloneSlideLayout: (source, { partPath }) => cloneSlideLayout(source, partPath),
  deleteSlide: (source, { partPath }) => deleteSlide(source, partPath),
  // The index is not held against the number of slides here and reaches reorderSlide as given.
  reorderSlide: (source, { partPath, toIndex }) => reorderSlide(source, partPath, toIndex),
  addPlaceholder(source, { handle, transform, ...placeholder }) {
    // The frame may be missing, but one that is given needs a width and a height above 0.
    if (transform) requireFrame(transform, "addPlaceholder")
    // Stays undefined without a transform, so that addPlaceholder can tell a missing frame from
    // one that lies at 0.
    const frame = transform && wholeFrame(transform)
    // What is left in placeholder is the type and the index; the transform goes on under the name
    // of frame.
    return addPlaceholder(source, handle, { ...placeholder, frame })
  },
  setSlideNotes: (source, { partPath, text }) => setSlideNotes(source, partPath, text),
  restoreParts
}
