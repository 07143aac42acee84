import {
  changedParts,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  isRelationshipOfType,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"

/** The slides that look otherwise than before, in their order: also those that show a changed layout or chart. */
export function changedSlides(
  before: PptxSourceModel,
  after: PptxSourceModel
): readonly PartPath[] {
  const { slidePartPaths, slideSize, defaultTextStyle } = after.presentation
  const isAnotherDeck =
    slideSize !== before.presentation.slideSize ||
    defaultTextStyle !== before.presentation.defaultTextStyle
  if (isAnotherDeck) return slidePartPaths
  const changed = changedParts(before.packageGraph, after.packageGraph)
  const numbers = new Map(before.presentation.slidePartPaths.map((path, place) => [path, place]))
  const shown = new Map<PartPath, boolean>()
  return slidePartPaths.filter(
    (path, place) => numbers.get(path) !== place || showsChanged(after, path, changed, shown)
  )
}

/** Whether the part has changed, or anything that it shows. */
function showsChanged(
  source: PptxSourceModel,
  partPath: PartPath,
  changed: ReadonlySet<PartPath>,
  known: Map<PartPath, boolean>
): boolean {
  const answer = known.get(partPath)
  if (answer !== undefined) return answer
  // Links may lead in a circle.
  known.set(partPath, false)
  const shows =
    changed.has(partPath) ||
    relationshipsOf(source.packageGraph.relationships, partPath).some((link) => {
      // A link to another slide shows nothing of it, and a master doesn't show its layouts.
      if (isRelationshipOfType(link, RELATIONSHIP_TYPES.slide)) return false
      const target = resolveInternalRelationshipTarget(partPath, link)
      const isMaster = source.slideMasters.some((master) => master.partPath === partPath)
      if (target === undefined) return false
      if (isMaster && isRelationshipOfType(link, RELATIONSHIP_TYPES.slideLayout)) return false
      return showsChanged(source, target, changed, known)
    })
  known.set(partPath, shows)
  return shows
}
