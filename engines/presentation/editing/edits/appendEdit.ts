/*
 * Keeps the list of edits that wait to be written, and answers what each of them touches or takes.
 * The traits of all kinds are joined in one table, and the functions here look up the edit's kind
 * in it, so a new kind needs an entry there and no change here. The source model isn't altered: a
 * new one with a new list is returned.
 */
import type { PartPath } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { sourceHandlesEqual } from "../../reading/origin/sourceHandlesEqual.ts"
import { shapeEditTraits } from "./shapeEdits.ts"
import {
  pendingEdits,
  type EditTraits,
  type EditTraitsOf,
  type SourceEdit,
  type SourceEditFields
} from "./SourceEdit.ts"
import { textEditTraits } from "./textEdits.ts"

const editTraits: EditTraitsOf<SourceEditFields> = { ...shapeEditTraits, ...textEditTraits }

/**
 * Looking up by a union of kinds gives a union of functions that no single edit would fit, hence
 * the cast.
 */
const traitsOf = ({ kind }: SourceEdit): EditTraits<SourceEdit> =>
  editTraits[kind] as unknown as EditTraits<SourceEdit>

export const editDirtyPartPaths = (edit: SourceEdit): readonly PartPath[] =>
  traitsOf(edit).dirties(edit)

export const editReservedPartPaths = (edit: SourceEdit): readonly PartPath[] =>
  traitsOf(edit).reserves?.(edit) ?? []

export const editReservedIds = (edit: SourceEdit): readonly string[] =>
  traitsOf(edit).reservesIds?.(edit) ?? []

/** The model with one more edit to write. It takes an earlier one of the same kind and handle into itself. */
export function appendEdit(source: PptxSourceModel, edit: SourceEdit): PptxSourceModel {
  const edits = pendingEdits(source)
  const place = findMergeable(edits, edit)
  const merged = place === -1 ? null : (traitsOf(edit).merge?.(edits[place]!, edit) ?? null)
  // The merged edit goes to the end, not to the earlier one's place: [A, B] with a later A becomes
  // [B, A].
  const others = merged ? edits.toSpliced(place, 1) : edits
  return { ...source, edits: [...others, merged ?? edit] }
}

/** The latest one that speaks of the same thing, unless what lies between has given its id to another. */
function findMergeable(edits: readonly SourceEdit[], edit: SourceEdit): number {
  const { merge } = traitsOf(edit)
  if (!merge) return -1
  for (let place = edits.length - 1; place >= 0; place -= 1) {
    const earlier = edits[place]!
    if (earlier.kind === edit.kind && sourceHandlesEqual(earlier.handle, edit.handle)) return place
    // Beyond such an edit the same id may have named another text, so the search stops there and
    // both edits stay.
    const renumbered = traitsOf(earlier).renumbers?.(earlier)
    if (renumbered && isIn(edit.handle, renumbered)) return -1
  }
  return -1
}

const isIn = (
  { partPath, nodeId }: SourceHandle,
  scope: { readonly partPath: PartPath; readonly prefix: string }
): boolean => partPath === scope.partPath && (nodeId ?? "").startsWith(scope.prefix)
