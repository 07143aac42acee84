import {
  changedParts,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  isRelationshipOfType,
  resolveInternalRelationshipTarget
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { placeholderOf } from "../reading/inherited/placeholders/placeholderFamily.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { ShapeNode } from "../reading/shapes/ShapeNode.ts"
import type { TextBody } from "../reading/text/TextBody.ts"

/**
 * The slides that look otherwise than before, in their order: also those that show a changed layout or chart, or
 * another number.
 */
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
  const isShared = [...changed].some((path) => !slidePartPaths.includes(path))
  if (!isShared) return slidePartPaths.filter((path) => changed.has(path))
  const numbers = new Map(before.presentation.slidePartPaths.map((path, place) => [path, place]))
  const masters = new Set(after.slideMasters.map(({ partPath }) => partPath))
  const shows = new Map(Array.from(changed, (path) => [path, true]))
  return slidePartPaths.filter(
    (path, place) =>
      changed.has(path) ||
      (numbers.get(path) !== place && showsSlideNumber(after, path)) ||
      showsChanged(after, path, masters, shows)
  )
}

/** Itself, or in what its layout and master draw there: their placeholders show only on slides that have them, too. */
function showsSlideNumber(
  { slides, slideLayouts, slideMasters }: PptxSourceModel,
  partPath: PartPath
): boolean {
  const slide = slides.find((one) => one.partPath === partPath)
  const layout = slideLayouts.find((one) => one.partPath === slide?.layoutPartPath)
  const master = slideMasters.find((one) => one.partPath === layout?.masterPartPath)
  const drawn = [layout, master].flatMap(
    (template) => template?.shapes.filter((shape) => !placeholderOf(shape)) ?? []
  )
  return flattenSourceShapeTree([...(slide?.shapes ?? []), ...drawn])
    .flatMap(textsOf)
    .some(({ paragraphs }) =>
      paragraphs.some(({ runs }) => runs.some(({ fieldType }) => fieldType === "slidenum"))
    )
}

function textsOf(shape: ShapeNode): readonly TextBody[] {
  if (shape.kind === "shape") return shape.textBody ? [shape.textBody] : []
  if (shape.kind !== "table") return []
  return shape.table.rows.flatMap(({ cells }) => cells.flatMap(({ textBody }) => textBody ?? []))
}

/** Whether the part shows anything that has changed. `known` has the answers so far. */
function showsChanged(
  source: PptxSourceModel,
  partPath: PartPath,
  masters: ReadonlySet<PartPath>,
  known: Map<PartPath, boolean>
): boolean {
  const answer = known.get(partPath)
  if (answer !== undefined) return answer
  // Links may lead in a circle.
  known.set(partPath, false)
  const shows = relationshipsOf(source.packageGraph.relationships, partPath).some((link) => {
    // A link to another slide shows nothing of it, and a master doesn't show its layouts.
    if (isRelationshipOfType(link, RELATIONSHIP_TYPES.slide)) return false
    const isLayout = isRelationshipOfType(link, RELATIONSHIP_TYPES.slideLayout)
    if (isLayout && masters.has(partPath)) return false
    const target = resolveInternalRelationshipTarget(partPath, link)
    return target !== undefined && showsChanged(source, target, masters, known)
  })
  known.set(partPath, shows)
  return shows
}
