import {
  type EditableElement,
  editPart,
  type PartPath,
  partBytesAt,
  writePackage
} from "../../office-files/index.ts"
import { editDirtyPartPaths } from "../editing/edits/appendEdit.ts"
import {
  pendingEdits,
  type SourceEdit,
  type SourceEditFields
} from "../editing/edits/SourceEdit.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { AppliersOf } from "./appliers/Applier.ts"
import { shapeAppliers } from "./appliers/shapeAppliers.ts"
import { textAppliers } from "./appliers/textAppliers.ts"

const appliers: AppliersOf<SourceEditFields> = { ...shapeAppliers, ...textAppliers }

/**
 * The deck as a file. Nothing is written from the model: edits change the very text of their parts, and all
 * other parts stay as they were packed. Throws when an edit no longer fits, and then nothing is written.
 */
export function writePptx(source: PptxSourceModel): Uint8Array<ArrayBuffer> {
  const edits = pendingEdits(source)
  const dirty = new Set(edits.flatMap(editDirtyPartPaths))
  const edited = new Map(
    Array.from(dirty, (partPath) => [partPath, editedXmlPart(source, partPath, edits)] as const)
  )
  return writePackage(source.packageGraph, edited)
}

/** The bytes of a part with all edits that are about it. */
export function editedXmlPart(
  source: PptxSourceModel,
  partPath: PartPath,
  edits: readonly SourceEdit[]
): Uint8Array {
  const bytes = partBytesAt(source.packageGraph, partPath)
  if (!bytes) {
    throw new Error(`writePptx: dirty part '${partPath}' has no preserved raw package material`)
  }
  return editPart(bytes, (root) => {
    for (const edit of edits) {
      if (editDirtyPartPaths(edit).includes(partPath)) applyDirtyPartEdit(root, edit)
    }
  })
}

const applyDirtyPartEdit = (root: EditableElement, edit: SourceEdit): void =>
  (appliers[edit.kind] as (root: EditableElement, edit: SourceEdit) => void)(root, edit)
