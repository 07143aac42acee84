/*
 * Adds a copied slide to the deck as a new part. Sizes and positions are checked before anything
 * is parsed, then the slide's XML, and a layout is chosen from those that the deck has. An empty
 * slide part is made first, because the layout, the links and the table styles need its path or
 * its graph. Only then is the content written into it, the placeholders are pinned and the slide
 * is listed in the presentation.
 */
import {
  asEmu,
  asOoxmlAngle,
  changePartXml,
  type EditableElement,
  type PartPath,
  RELATIONSHIP_TYPES
} from "../../../office-files/index.ts"
import type { PptxSourceModel, SlideLayout } from "../../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../../reading/inherited/findByPartPath.ts"
import { collectDrawings, locateShapeTree } from "../../writing/locate.ts"
import { pruneTiming } from "../../writing/pruneTiming.ts"
import { writeTransform } from "../../writing/writeTransform.ts"
import { addXmlPart, NAMESPACES } from "../addXmlPart.ts"
import { linkParts } from "../changeDeck.ts"
import { listNewSlide } from "../slideOperations.ts"
import { MAX_COORDINATE } from "./attributeTypes.ts"
import { findElementFault } from "./checkElement.ts"
import { pasteLinks } from "./copiedLinks.ts"
import type { CopiedLayout, CopiedSlide, PlaceholderPosition } from "./copySlide.ts"
import { MAX_PASTED_XML_LENGTH, requirePlacesInRange, requireTablesOnly } from "./pasteDrawings.ts"
import { editableOf, type PortableElement, tryParsePortable } from "./PortableElement.ts"
import { pasteTableStyles } from "./tableStyles.ts"

/** Behind another slide. Null stands for the last one, if there is any. */
export function pasteSlide(
  source: PptxSourceModel,
  after: PartPath | null,
  copied: CopiedSlide
): PptxSourceModel {
  requireBudget(copied)
  const root = parseSlide(copied.xml)
  const { slidePartPaths } = source.presentation
  // A deck may have no slides; without a neighbour, its layout is no candidate below.
  const before = findByPartPath(source.slides, after ?? slidePartPaths.at(-1) ?? "")
  const layout = matchingLayout(source, copied.layout, before?.layoutPartPath)
  const { graph: added, partPath } = addXmlPart(
    source.packageGraph,
    "slide",
    `<p:sld ${NAMESPACES}/>`
  )
  let { graph } = linkParts(added, partPath, RELATIONSHIP_TYPES.slideLayout, layout.partPath)
  graph = pasteLinks(graph, partPath, [root], copied.relationships)
  graph = pasteTableStyles(source, graph, [root], copied.tableStyles)
  // The order counts: placeholders can be pinned only once the drawings are in the slide, and the
  // timing is pruned when the content is complete.
  graph = changePartXml(graph, partPath, (slide) => {
    const written = editableOf(root, slide, graph)
    for (const name of written.attributeNames) slide.set(name, written.get(name))
    slide.replaceChildren(written.elements)
    for (const position of copied.placeholderPositions) pinPlaceholder(slide, position)
    pruneTiming(slide)
  })
  return listNewSlide(source, { graph, partPath }, after)
}

const MAX_PASTED_PLACEHOLDERS = 1000

function requireBudget({ xml, tableStyles, placeholderPositions }: CopiedSlide): void {
  // Starts from the slide's own length and adds the styles, so both share one limit.
  const length = tableStyles.reduce((total, style) => total + style.length, xml.length)
  if (length > MAX_PASTED_XML_LENGTH) throw new Error("slide XML is too large")
  if (placeholderPositions.length > MAX_PASTED_PLACEHOLDERS) {
    throw new Error("the slide has too many placeholders")
  }
  for (const { offsetX, offsetY, width, height, rotation = 0 } of placeholderPositions) {
    // Fractions, NaN and infinity are no safe integers, so they fail here. Offsets and rotation
    // may be negative, width and height may not; a missing rotation counts as 0.
    const isInRange =
      [offsetX, offsetY, width, height, rotation].every(
        (value) => Number.isSafeInteger(value) && Math.abs(value) <= MAX_COORDINATE
      ) &&
      width >= 0 &&
      height >= 0
    if (!isInRange) throw new Error("placeholder position is out of range")
  }
}

function parseSlide(xml: string): PortableElement {
  const root = tryParsePortable(xml)
  if (root?.name !== "p:sld") throw new Error("slide XML could not be read: it holds no slide")
  // The same checks as for single drawings, but over the whole slide. They come before the general
  // one, so that a chart or a wild position gets its own message.
  requireTablesOnly(root)
  requirePlacesInRange(root)
  const fault = findElementFault(root)
  if (fault !== undefined) throw new Error(`slide XML could not be read: ${fault}`)
  return root
}

/** It stays where it was, whatever layout it lands on. */
function pinPlaceholder(slide: EditableElement, position: PlaceholderPosition): void {
  // The ids are still the copied ones, as a pasted slide isn't renumbered the way pasted drawings
  // are.
  const [drawing] = collectDrawings(locateShapeTree(slide), position.shapeId)
  // A place of its own wins, be it beside the rest, as in graphic frames, or in the shape
  // properties. A position whose drawing isn't found is passed over.
  if (!drawing || drawing.child("xfrm") || drawing.find("spPr", "xfrm")) return
  const { offsetX, offsetY, width, height, rotation, flipHorizontal, flipVertical } = position
  // A rotation of 0 and flips that are false or missing spread to nothing, so they aren't passed
  // on.
  writeTransform(drawing, {
    offsetX: asEmu(offsetX),
    offsetY: asEmu(offsetY),
    width: asEmu(width),
    height: asEmu(height),
    ...(rotation && { rotation: asOoxmlAngle(rotation) }),
    ...(flipHorizontal && { flipHorizontal }),
    ...(flipVertical && { flipVertical })
  })
}

/** Its own one when it comes back into its deck, else the most similar one. */
function matchingLayout(
  { slideLayouts }: PptxSourceModel,
  { partPath, name, type }: CopiedLayout,
  anchorPath: PartPath | undefined
): SlideLayout {
  const hasName = (layout: SlideLayout) => layout.name === name
  const hasType = (layout: SlideLayout) => layout.type === type
  const isNamed = name !== undefined
  const isTyped = type !== undefined
  // From the strictest to the loosest. A path alone proves little, since decks name their layout
  // parts alike, so name and type must agree as well. isNamed and isTyped keep two layouts that
  // both lack a name or a type from counting as similar.
  const preferences: readonly ((layout: SlideLayout) => boolean)[] = [
    (layout) => layout.partPath === partPath && hasName(layout) && hasType(layout),
    (layout) => isNamed && isTyped && hasName(layout) && hasType(layout),
    (layout) => isNamed && hasName(layout),
    (layout) => isTyped && hasType(layout),
    (layout) => layout.partPath === anchorPath,
    () => true
  ]
  // Goes through all layouts for one preference before it tries the next: a layout with the right
  // name wins over an earlier one that has only the right type.
  for (const isWanted of preferences) {
    const layout = slideLayouts.find(isWanted)
    if (layout) return layout
  }
  // Reached only when the deck has no layouts at all, as the last preference takes any.
  throw new Error("the deck has no layout to paste the slide on")
}
