/*
 * Fills in what a copied drawing leaves to its placeholder in the layout. The counterpart is found
 * by its id in the layout part, then shape properties, text body properties and list styles are
 * completed in place, each only where both sides have the element. What the drawing says itself
 * wins throughout.
 */
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { placeholderMatchOf } from "../model/editableTransform.ts"
import { findShapeNodeBySourceHandle } from "../model/findShape.ts"
import { childSlots, findElementFault } from "./checkElement.ts"
import { linksOf } from "./copiedLinks.ts"
import { DRAWING_NAMES, drawingIdOf } from "./portableDrawing.ts"
import {
  childOf,
  type PortableElement,
  readPortablePart,
  withDescendants
} from "./PortableElement.ts"

/** A title has its look from its layout, which the slide that it comes to may lack: it takes that along. */
export function inheritLook(
  source: PptxSourceModel,
  handle: SourceHandle,
  drawing: PortableElement
): void {
  const shape = findShapeNodeBySourceHandle(source, handle)
  const template = shape && placeholderMatchOf(source, handle, shape)?.layoutNode?.handle
  const layout = template && readPortablePart(source.packageGraph, template.partPath)
  const inherited =
    layout &&
    withDescendants(layout).find(
      (one) => DRAWING_NAMES.has(one.name) && drawingIdOf(one) === template.nodeId
    )
  if (!inherited || findElementFault(inherited, { isTolerant: true }) !== undefined) return
  const pairs = [["p:spPr"], ["p:txBody", "a:bodyPr"], ["p:txBody", "a:lstStyle"]].map((path) =>
    [drawing, inherited].map((one) => path.reduce<PortableElement | undefined>(childOf, one))
  )
  for (const [own, theirs] of pairs) if (own && theirs) complete(own, theirs)
}

/** Elements that say many things; of others one's own counts alone. */
const JOINED = /^a:(?:bodyPr|lstStyle|lvl\dpPr|defRPr|ln)$/

function complete(own: PortableElement, theirs: PortableElement): void {
  // An own sz of 2400 against a sz of 4400 and a b of 1 ends as sz 2400 with b 1.
  for (const [name, value] of theirs.attributes) {
    if (!own.attributes.has(name)) own.attributes.set(name, value)
  }
  // Children come out in the order of the slots. Names that share a slot are alternatives, so an
  // own child keeps an inherited one of another name out.
  own.children = childSlots(own.name).flatMap((names) => {
    const [known, inherited] = [own, theirs].map(({ children }) =>
      children.filter(({ name }) => names.includes(name))
    ) as [PortableElement[], PortableElement[]]
    // Relationship ids count only within their own part, so what has links in the layout can't
    // come along.
    if (known.length === 0) return inherited.filter((one) => linksOf(one).length === 0)
    if (known[0]!.name === inherited[0]?.name && JOINED.test(known[0]!.name)) {
      complete(known[0]!, inherited[0])
    }
    return known
  })
}
