import {
  editableTransform,
  placeGroupChild,
  placeInGroup,
  type PptxSourceModel,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"

/** Where a drawing lies on its slide. */
export interface Place {
  readonly transform: SourceTransform
  /** What its file has to say for it to lie elsewhere on the slide. */
  readonly written: (transform: SourceTransform) => SourceTransform
}

/** Of all drawings of a slide but those in turned groups, which nobody can move. */
export function placesOf(
  document: PptxSourceModel,
  { shapes }: PptxSourceModel["slides"][number]
): ReadonlyMap<ShapeNode, Place> {
  const places = new Map<ShapeNode, Place>()
  const add = (shape: ShapeNode, place: Place): void => {
    places.set(shape, place)
    if (shape.kind !== "group") return
    for (const child of shape.children) {
      const transform = placeGroupChild(child, shape, place.transform)
      if (!transform) continue
      add(child, { transform, written: (next) => placeInGroup(next, shape, place.transform) })
    }
  }
  for (const shape of shapes) {
    const own = "transform" in shape ? shape.transform : undefined
    const transform = own ?? (shape.handle && editableTransform(document, shape.handle))
    if (transform) add(shape, { transform, written: (next) => next })
  }
  return places
}
