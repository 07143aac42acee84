/*
 * Finds which package parts two decks differ in and carries the later state of those parts over to
 * another deck. `differentParts` sorts each changed path into parts to write, with content type
 * and relationships, or paths to remove. `restoreParts` applies such a record, removing first and
 * adding afterwards.
 */
import {
  addPackagePart,
  changedParts,
  type NewPart,
  partBytesAt,
  type PartPath,
  relationshipsOf,
  removePackageParts,
  resolveContentType
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { withPackage } from "./changeDeck.ts"

/** What makes one version of a deck another one. */
export interface RestoredParts {
  readonly parts: readonly NewPart[]
  readonly gone: readonly PartPath[]
}

export function differentParts(before: PptxSourceModel, after: PptxSourceModel): RestoredParts {
  const { packageGraph } = after
  const { defaults, overrides } = packageGraph.contentTypes
  const parts: NewPart[] = []
  const gone: PartPath[] = []
  for (const partPath of new Set(changedParts(before.packageGraph, packageGraph))) {
    const bytes = partBytesAt(packageGraph, partPath)
    const relationships = relationshipsOf(packageGraph.relationships, partPath)
    const contentType = resolveContentType(partPath, defaults, overrides)
    // Without bytes in the later package the path is one that it doesn't have. A part of zero
    // length is still kept, as an empty byte array is truthy.
    if (!bytes) gone.push(partPath)
    else {
      const part = { partPath, contentType, bytes }
      parts.push(relationships.length > 0 ? { ...part, relationships } : part)
    }
  }
  return { parts, gone }
}

export function restoreParts(
  source: PptxSourceModel,
  { parts, gone }: RestoredParts
): PptxSourceModel {
  const graph = removePackageParts(source.packageGraph, new Set(gone))
  return withPackage(source, parts.reduce(addPackagePart, graph))
}
