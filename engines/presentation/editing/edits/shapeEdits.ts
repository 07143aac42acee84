/*
 * Declares the edit that gives a drawing a new transform. It changes the part of its handle, and
 * of two for one drawing the later wins whole.
 */
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import type { EditTraitsOf, OfHandle } from "./SourceEdit.ts"

/** Edits of one drawing. */
export interface ShapeEdits {
  readonly updateShapeTransform: OfHandle & { readonly transform: SourceTransform }
}

export const shapeEditTraits: EditTraitsOf<ShapeEdits> = {
  updateShapeTransform: {
    dirties: ({ handle }) => [handle.partPath],
    merge: (_earlier, later) => later
  }
}
