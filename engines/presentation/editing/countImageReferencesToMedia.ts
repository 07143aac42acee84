import {
  isRelationshipOfType,
  type PartPath,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"

/** How many pictures and fills of the deck show this media part. */
export function countImageReferencesToMedia(
  source: PptxSourceModel,
  mediaPartPath: PartPath
): number {
  let counts = countsOfModels.get(source)
  if (!counts) countsOfModels.set(source, (counts = countReferences(source)))
  return counts.get(mediaPartPath) ?? 0
}

/** An editor asks for every picture of a slide. */
const countsOfModels = new WeakMap<PptxSourceModel, ReadonlyMap<PartPath, number>>()

function countReferences(source: PptxSourceModel): ReadonlyMap<PartPath, number> {
  const { slides, slideLayouts, slideMasters, themes, packageGraph } = source
  const pictureIds = new Map<PartPath, Map<string, number>>()
  for (const part of [...slides, ...slideLayouts, ...slideMasters, ...themes]) {
    const ids = new Map<string, number>()
    countPictureIds(part, ids)
    pictureIds.set(part.partPath, ids)
  }
  const counts = new Map<PartPath, number>()
  for (const { sourcePartPath, relationships } of packageGraph.relationships) {
    const ids = pictureIds.get(sourcePartPath)
    for (const relationship of relationships) {
      if (!isRelationshipOfType(relationship, RELATIONSHIP_TYPES.image)) continue
      const partPath = resolveInternalRelationshipTarget(sourcePartPath, relationship)
      if (partPath === undefined) continue
      // Of parts that have no model, such as charts, each link counts once.
      const count = ids ? (ids.get(relationship.id) ?? 0) : 1
      counts.set(partPath, (counts.get(partPath) ?? 0) + count)
    }
  }
  return counts
}

/** Pictures and picture fills, wherever they lie in a record; those in raw XML too. */
function countPictureIds(record: object, ids: Map<string, number>): void {
  for (const [key, value] of Object.entries(record)) {
    if (typeof value === "string") {
      if (/^(blip|svgBlip)RelationshipId$|:embed$/.test(key))
        ids.set(value, (ids.get(value) ?? 0) + 1)
    } else if (typeof value === "object" && key !== "rawSidecars") countPictureIds(value, ids)
  }
}
