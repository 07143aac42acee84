import {
  createFinder,
  type MediaPart,
  mediaPartAt,
  type PackageGraph,
  type PartPath,
  type Relationship,
  type RelationshipGroup,
  relationshipsOf,
  resolveInternalRelationshipTarget,
  withoutUndefined
} from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../deck/PptxSourceModel.ts"
import type { ComputedRelationship } from "../ComputeContext.ts"

/** What a part links to. The list is the caller's own. */
export function resolveComputedRelationships(
  source: PptxSourceModel,
  partPath: PartPath
): ComputedRelationship[] {
  return [...rememberedRelationships(source.packageGraph, partPath)]
}

/** One link of a part. For `type` see `findRelationship`. */
export function findComputedRelationship(
  source: PptxSourceModel,
  partPath: PartPath,
  type: string,
  id: string
): ComputedRelationship | undefined {
  return findRelationship(rememberedRelationships(source.packageGraph, partPath), type, id)
}

/**
 * Without a walk through the whole list. `type` is the last word of the relationship's type, which strict files
 * share with the usual ones: "image".
 */
export function findRelationship(
  relationships: readonly ComputedRelationship[],
  type: string,
  id: string
): ComputedRelationship | undefined {
  return findByTypeAndId(relationships, `${type} ${id}`)
}

const typeWord = ({ type }: ComputedRelationship): string => type.slice(type.lastIndexOf("/") + 1)

const findByTypeAndId = createFinder<ComputedRelationship>(
  (relationship) => `${typeWord(relationship)} ${relationship.id}`
)

/** The first part of the package that a part links to in this way. */
export function findRelatedPart(
  source: PptxSourceModel,
  partPath: PartPath,
  type: string
): PartPath | undefined {
  return findInternal(rememberedRelationships(source.packageGraph, partPath), type)?.targetPartPath
}

const findInternal = createFinder<ComputedRelationship>((relationship) =>
  relationship.targetPartPath === undefined ? "" : typeWord(relationship)
)

interface Memo {
  readonly media: readonly MediaPart[]
  readonly byPart: Map<PartPath, readonly ComputedRelationship[]>
}

const memos = new WeakMap<readonly RelationshipGroup[], Memo>()

function rememberedRelationships(
  graph: PackageGraph,
  partPath: PartPath
): readonly ComputedRelationship[] {
  let memo = memos.get(graph.relationships)
  if (memo?.media !== graph.media)
    memos.set(graph.relationships, (memo = { media: graph.media, byPart: new Map() }))
  let resolved = memo.byPart.get(partPath)
  if (!resolved) {
    resolved = relationshipsOf(graph.relationships, partPath).map((relationship) =>
      resolveRelationship(graph, partPath, relationship)
    )
    memo.byPart.set(partPath, resolved)
  }
  return resolved
}

function resolveRelationship(
  graph: PackageGraph,
  partPath: PartPath,
  source: Relationship
): ComputedRelationship {
  const { id, type, targetMode } = source
  const targetPartPath = resolveInternalRelationshipTarget(partPath, source)
  return withoutUndefined({
    id,
    type,
    source,
    target: targetPartPath ?? source.target,
    targetMode,
    targetPartPath,
    media: targetPartPath === undefined ? undefined : mediaPartAt(graph, targetPartPath)
  })
}
