import type { PartPath } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { ShapeEdits } from "./shapeEdits.ts"
import type { TextEdits } from "./textEdits.ts"

/** By kind, what an edit says besides its kind. Each group of edits has a file of its own. */
export interface SourceEditFields extends ShapeEdits, TextEdits {}

export type SourceEditKind = keyof SourceEditFields

/** A change that the model shows already, and that has yet to be written into a part. */
export type SourceEdit<Kind extends SourceEditKind = SourceEditKind> = {
  readonly [Name in Kind]: { readonly kind: Name } & SourceEditFields[Name]
}[Kind]

/** What writer, ids and later edits have to know of a kind. */
export interface EditTraits<Edit> {
  /** The parts whose XML it changes. */
  readonly dirties: (edit: Edit) => readonly PartPath[]
  /** Paths that are taken from now on. */
  readonly reserves?: (edit: Edit) => readonly PartPath[]
  /** Ids of drawings that are taken in a part from now on. */
  readonly reservesIds?: (edit: Edit) => readonly string[]
  /**
   * The texts whose ids name others afterwards: those that begin with `prefix`. No edit from before is
   * merged with one from after.
   */
  readonly renumbers?: (edit: Edit) => { readonly partPath: PartPath; readonly prefix: string }
  /** One edit for two of the same handle, the later one winning; null when both have to stay. */
  readonly merge?: (earlier: Edit, later: Edit) => Edit | null
}

export type EditTraitsOf<Fields> = {
  readonly [Kind in keyof Fields]: EditTraits<{ readonly kind: Kind } & Fields[Kind]>
}

/** Those that wait to be written, in the order in which they were made. */
export const pendingEdits = ({ edits }: PptxSourceModel): readonly SourceEdit[] =>
  (edits as readonly SourceEdit[] | undefined) ?? []

/** What nearly all edits are about. */
export interface OfHandle {
  readonly handle: SourceHandle
}
