/*
 * Fits the placeholders of pasted drawings to the slide that receives them, changing the drawings
 * in place. Each placeholder found is first taken out; a shape at the top level then gets a free
 * one of a like type, while anything nested or of another kind gets an outline of its own if it
 * lacks one. The list of places in use grows along the way, so earlier drawings choose first.
 */
import type { PptxSourceModel, Slide } from "../../reading/deck/PptxSourceModel.ts"
import {
  placeholderFamily,
  placeholderOf
} from "../../reading/inherited/placeholders/placeholderFamily.ts"
import type { Placeholder } from "../../reading/shapes/ShapeNode.ts"
import { freePlaceholder } from "../placeholders.ts"
import { newElement, nonVisualOf, placeholderElementOf } from "./portableDrawing.ts"
import { childOf, type PortableElement, withDescendants } from "./PortableElement.ts"

/**
 * Pasted titles and texts take the places that the slide's layout has for them and nobody uses. Others keep only
 * their look. Pictures and tables need no place of a layout.
 */
export function adaptPlaceholders(
  source: PptxSourceModel,
  slide: Slide,
  drawings: readonly PortableElement[]
): void {
  const others = slide.shapes.flatMap((shape) => placeholderOf(shape) ?? [])
  for (const drawing of drawings) {
    for (const inside of withDescendants(drawing)) {
      const written = placeholderElementOf(inside)
      if (!written) continue
      const general = childOf(nonVisualOf(inside), "p:nvPr")!
      // Empties the whole element, not just its placeholder.
      general.children = []
      if (inside !== drawing || drawing.name !== "p:sp") {
        addGeometry(inside)
        continue
      }
      const type = written.attributes.get("type") ?? "obj"
      const placeholder = freePlaceholder(source, slide, others, type, (one) => isAlike(one, type))
      // Counts as taken from now on; otherwise two pasted titles could get the same place.
      others.push(placeholder)
      general.children = [placeholderElement(placeholder)]
    }
  }
}

/**
 * A missing type means "obj" on both sides. Types of the title family can stand in for each other,
 * and others match only themselves.
 */
const isAlike = (placeholder: Placeholder, type: string): boolean =>
  (placeholder.type ?? "obj") === type ||
  [placeholder, { type }].every((one) => placeholderFamily(one) === "title")

const placeholderElement = ({ type, orientation, size, index }: Placeholder): PortableElement =>
  newElement("p:ph", {
    ...(type !== undefined && { type }),
    ...(orientation !== undefined && { orient: orientation }),
    ...(size !== undefined && { sz: size }),
    ...(index !== undefined && { idx: index })
  })

/** The layout's placeholder said which one it has. */
function addGeometry(drawing: PortableElement): void {
  const properties = childOf(drawing, "p:spPr")
  if (!properties || properties.children.some(({ name }) => /^a:(?:prst|cust)Geom$/.test(name))) {
    return
  }
  const [first, ...others] = properties.children
  const geometry = newElement("a:prstGeom", { prst: "rect" }, [newElement("a:avLst")])
  // The geometry has to come right after the transform: a:xfrm, a:solidFill becomes a:xfrm,
  // a:prstGeom, a:solidFill. Without a transform it comes first.
  properties.children =
    first?.name === "a:xfrm" ? [first, geometry, ...others] : [geometry, ...properties.children]
}
