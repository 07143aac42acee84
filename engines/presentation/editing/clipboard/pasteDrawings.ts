/*
 * Puts drawings from the clipboard on a slide. Their XML is first measured, parsed and checked;
 * the resulting elements are then changed in place: moved, given free ids and adapted to the
 * slide's placeholders. Links and table styles go into the package next, and the elements are
 * written into the shape tree last. Any fault throws, so nothing is returned for a paste that
 * fails halfway. The checks for tables and places serve whole slides as well.
 */
import { changePartXml } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../../reading/inherited/findByPartPath.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { locateShapeTree } from "../../writing/locate.ts"
import { nextDrawingShapeIds, withPackage } from "../changeDeck.ts"
import { adaptPlaceholders } from "./adaptPlaceholders.ts"
import { MAX_COORDINATE } from "./attributeTypes.ts"
import { findElementFault } from "./checkElement.ts"
import { type CopiedRelationship, pasteLinks } from "./copiedLinks.ts"
import { DRAWING_NAMES, glueLines, idsIn, placeOf } from "./portableDrawing.ts"
import {
  childOf,
  editableOf,
  type PortableElement,
  tryParsePortable,
  withDescendants
} from "./PortableElement.ts"
import { pasteTableStyles } from "./tableStyles.ts"

/** Out of the system's clipboard, where anybody may have put it. */
export interface PastedDrawings {
  readonly drawings: readonly { readonly xml: string }[]
  readonly relationships: readonly CopiedRelationship[]
  readonly tableStyles: readonly string[]
  /** In EMU, added to the place of each drawing. */
  readonly offsetX: number
  readonly offsetY: number
}

/**
 * Counts the characters of drawings and table styles together: six million of each are too many.
 */
export const MAX_PASTED_XML_LENGTH = 10_000_000

/** Over all that is on the slide. */
export function pasteDrawings(
  source: PptxSourceModel,
  { partPath }: SourceHandle,
  { drawings, relationships, tableStyles, offsetX, offsetY }: PastedDrawings
): PptxSourceModel {
  const slide = findByPartPath(source.slides, partPath)
  if (!slide) throw new Error(`'${partPath}' is no slide of the presentation`)
  const texts = [...drawings.map(({ xml }) => xml), ...tableStyles]
  if (texts.reduce((total, { length }) => total + length, 0) > MAX_PASTED_XML_LENGTH) {
    throw new Error("the clipboard holds too much XML")
  }
  const elements = drawings.map(({ xml }) => parseDrawing(xml))
  for (const element of elements) moveDrawing(element, offsetX, offsetY)
  // Asks for as many ids as idsIn finds, groups' contents included, since renumber hands out one
  // for each.
  renumber(elements, nextDrawingShapeIds(source.packageGraph, partPath, idsIn(elements).length))
  adaptPlaceholders(source, slide, elements)
  let graph = pasteLinks(source.packageGraph, partPath, elements, relationships)
  graph = pasteTableStyles(source, graph, elements, tableStyles)
  return withPackage(
    source,
    changePartXml(graph, partPath, (root) => {
      const tree = locateShapeTree(root)
      // Each goes in before extLst, which has to stay last in the tree, and so after the one
      // before it: the pasted drawings keep their order.
      for (const element of elements) {
        tree.insert(editableOf(element, tree, graph), tree.child("extLst") ?? null)
      }
    })
  )
}

function parseDrawing(xml: string): PortableElement {
  const element = tryParsePortable(xml)
  // The ending alone lets a:sp through, which the next check then refuses with a message of its
  // own.
  if (!element || !DRAWINGS.test(element.name)) {
    throw new Error("XML must hold exactly one slide drawing")
  }
  if (!DRAWING_NAMES.has(element.name)) throw new Error("drawing must be a PresentationML element")
  requireTablesOnly(element)
  requirePlacesInRange(element)
  const fault = findElementFault(element)
  if (fault !== undefined) throw new Error(`drawing XML could not be read: ${fault}`)
  return element
}

const DRAWINGS = /:(?:sp|pic|cxnSp|grpSp|graphicFrame)$/

/** Charts, diagrams and embedded objects have parts of their own. */
export function requireTablesOnly(root: PortableElement): void {
  for (const frame of withDescendants(root)) {
    if (!frame.name.endsWith(":graphicFrame")) continue
    const data = childOf(childOf(frame, "a:graphic"), "a:graphicData")
    // The ending fits the table URI of both transitional and strict files. A frame without data or
    // without a uri is refused, too.
    if (!data?.attributes.get("uri")?.endsWith("/table")) {
      throw new Error("only tables paste as graphic frames")
    }
  }
}

const PLACES: Readonly<Record<string, readonly string[]>> = {
  off: ["x", "y"],
  chOff: ["x", "y"],
  ext: ["cx", "cy"],
  chExt: ["cx", "cy"]
}

export function requirePlacesInRange(root: PortableElement): void {
  for (const transform of withDescendants(root)) {
    if (!transform.name.endsWith(":xfrm")) continue
    for (const { name, attributes } of transform.children) {
      const local = name.slice(name.indexOf(":") + 1)
      // Sizes can't be negative, offsets can: -5 is fine for x, but not for cx.
      const smallest = /ext$/i.test(local) ? 0 : -MAX_COORDINATE
      for (const attribute of PLACES[local] ?? []) {
        const value = attributes.get(attribute) ?? ""
        const isInRange = Number(value) >= smallest && Number(value) <= MAX_COORDINATE
        // The pattern is needed besides the range, as Number would also take 1e3, or an empty text
        // as 0. A missing attribute fails here for that reason. Fifteen digits are still exact as
        // a number.
        if (!/^-?\d{1,15}$/.test(value) || !isInRange) {
          throw new Error("a position or size is out of range")
        }
      }
    }
  }
}

/** What lies in a group keeps its place there. */
function moveDrawing(drawing: PortableElement, offsetX: number, offsetY: number): void {
  // Only the outermost place changes. A group's a:chOff stays, so its contents move along with it.
  const place = placeOf(drawing)
  const offset = childOf(place, "a:off")
  if (!offset || !childOf(place, "a:ext")) throw new Error("drawing has no position")
  for (const [name, distance] of [
    ["x", offsetX],
    ["y", offsetY]
  ] as const) {
    const moved = Number(offset.attributes.get(name)) + Math.round(distance)
    // Put as a negation so that NaN, which compares false with everything, is refused as well.
    if (!(Math.abs(moved) <= MAX_COORDINATE)) throw new Error("drawing position is out of range")
    // Minus nothing would be written so.
    offset.attributes.set(name, `${moved + 0}`)
  }
}

/** Ids are the slide's own: what was glued to one another still is. */
function renumber(drawings: readonly PortableElement[], freeIds: readonly string[]): void {
  const ids = idsIn(drawings)
  // Has to run while the drawings still have their former ids. With ids 2 and 5 and free ones 11
  // and 12, a line glued to 2 is now glued to 11, and one glued to 7 loses that end. If an id
  // occurs twice, the map keeps the later drawing.
  glueLines(drawings, new Map(ids.map((id, place) => [id, freeIds[place]!])))
  let place = 0
  for (const { name, attributes } of drawings.flatMap(withDescendants)) {
    // Walks in the same order as idsIn, so the new ids match those in the map. This relies on each
    // p:cNvPr having an id, as idsIn leaves out those without.
    if (name === "p:cNvPr") attributes.set("id", freeIds[place++]!)
  }
}
