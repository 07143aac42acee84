import type { PartPath } from "../../../office-files/index.ts"
import { setSlideNotes } from "../slideNotes.ts"
import { deleteSlide, duplicateSlide, reorderSlide } from "../slideOperations.ts"
import type { CommandsOf } from "./Command.ts"

/** Slides go by the paths of their parts. */
export interface SlideCommands {
  readonly duplicateSlide: { readonly partPath: PartPath }
  readonly deleteSlide: { readonly partPath: PartPath }
  /** Counts from 0. */
  readonly reorderSlide: { readonly partPath: PartPath; readonly toIndex: number }
  readonly setSlideNotes: { readonly partPath: PartPath; readonly text: string }
}

export const slideCommands: CommandsOf<SlideCommands> = {
  duplicateSlide: (source, { partPath }) => duplicateSlide(source, partPath),
  deleteSlide: (source, { partPath }) => deleteSlide(source, partPath),
  reorderSlide: (source, { partPath, toIndex }) => reorderSlide(source, partPath, toIndex),
  setSlideNotes: (source, { partPath, text }) => setSlideNotes(source, partPath, text)
}
