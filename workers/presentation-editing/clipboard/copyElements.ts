/*
 * Turns the targeted elements of one slide into clipboard content: their XML, their bounds, and
 * the relationships and table styles that go with them. The slide is that of the first target, and
 * shapes are picked by walking its tree, so the order of the targets doesn't matter. An unknown
 * slide or an empty list of targets gives null.
 */
import {
  copyDrawings,
  flattenSourceShapeTree,
  type PptxSourceModel
} from "#engines/presentation/index.ts"
import type { ElementTarget } from "#shared/records/presentations/choices.ts"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import { placesOf } from "../places/placesOf.ts"
import { elementIdOf } from "../targets.ts"
import { boundsOf } from "../units.ts"

/** In the order in which they are drawn. Null when none of them can stand on its own. */
export function copyElements(
  document: PptxSourceModel,
  targets: readonly ElementTarget[]
): ElementClipboard | null {
  const slideId = targets[0]?.slideId
  const slide = document.slides.find(({ partPath }) => partPath === slideId)
  if (!slide) return null
  const wanted = new Set(targets.map(({ elementId }) => elementId))
  const places = placesOf(document, slide)
  const chosen = flattenSourceShapeTree(slide.shapes).filter((shape) =>
    wanted.has(elementIdOf(slide.partPath, shape))
  )
  // What lies in a copied group goes along with it.
  const inside = new Set(
    chosen.flatMap((shape) => flattenSourceShapeTree([shape]).filter((one) => one !== shape))
  )
  // With a group and its child both chosen, only the group is copied; otherwise the child would be
  // pasted twice.
  const copied = chosen.flatMap((shape) => {
    const transform = places.get(shape)?.transform
    return transform && shape.handle && !inside.has(shape)
      ? [{ handle: shape.handle, transform }]
      : []
  })
  const { drawings, relationships, tableStyles } = copyDrawings(document, copied)
  // Bounds are found by handle, not by index, so they don't depend on how many drawings come back.
  const transforms = new Map(copied.map(({ handle, transform }) => [handle, transform]))
  const elements = drawings.map(({ handle, xml }) => ({
    bounds: boundsOf(transforms.get(handle)!),
    xml
  }))
  return elements.length > 0 ? { elements, relationships, tableStyles } : null
}
