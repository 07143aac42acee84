/*
 * Copies drawings of one part into XML of their own, along with the links and table styles that
 * they use. First readPlaced moves each drawing to its place on the slide and parses it, then
 * makePortable trims the parsed element in place and checks it. The later steps change those same
 * elements, so the XML is written only after looks are inherited and lines are glued. Whole slides
 * go through makePortable too, which is why it also reports whether anything was lost.
 */
import {
  asEmu,
  EditableElement,
  type PackageGraph,
  type PartPath,
  readPartXml
} from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import { carryNamespaces } from "../../writing/carryNamespaces.ts"
import { collectDrawings, locateShapeTree } from "../../writing/locate.ts"
import { keepPathsInProportion } from "../../writing/writeGeometry.ts"
import { writeTransform } from "../../writing/writeTransform.ts"
import { findElementFault } from "./checkElement.ts"
import { type CopiedRelationship, copyRelationship, linksOf } from "./copiedLinks.ts"
import { inheritLook } from "./inheritLook.ts"
import { glueLines, idsIn, placeholderElementOf } from "./portableDrawing.ts"
import {
  parsePortable,
  type PortableElement,
  withDescendants,
  writePortable
} from "./PortableElement.ts"
import { copyTableStyles } from "./tableStyles.ts"

/**
 * The drawings share one list of relationships, and the link ids in each xml refer to it. Their
 * order is that in which they were asked for, without those that couldn't be copied.
 */
export interface CopiedDrawings {
  readonly drawings: readonly { readonly handle: SourceHandle; readonly xml: string }[]
  readonly relationships: readonly CopiedRelationship[]
  readonly tableStyles: readonly string[]
}

export interface DrawingToCopy {
  readonly handle: SourceHandle
  /** On the slide, also of one in a group. */
  readonly transform: SourceTransform
}

/** What can stand on its own of drawings of one part, and all that it shows. */
export function copyDrawings(
  source: PptxSourceModel,
  wanted: readonly DrawingToCopy[]
): CopiedDrawings {
  // The first handle decides the part for all of them. Handles of different parts mustn't be
  // mixed, since ids are looked up in this part alone.
  const partPath = wanted[0]?.handle.partPath ?? ""
  const { packageGraph } = source
  const known = readPlaced(packageGraph, partPath, wanted)
  const relationships = new Map<string, CopiedRelationship>()
  const copied = wanted.flatMap(({ handle }) => {
    // Found by the handle object itself, not by what it holds. A drawing that wasn't found in the
    // part is left out without an error.
    const element = known.get(handle)
    if (!element) return []
    const portable = makePortable(packageGraph, partPath, element)
    // Comes after makePortable, which thus judges only what the slide itself holds and resolves
    // its ids against the slide's part.
    if (placeholderElementOf(element)) inheritLook(source, handle, element)
    // Two drawings that show the same picture name the same id of the same part, so it goes along
    // once.
    for (const link of portable?.relationships ?? []) relationships.set(link.id, link)
    return portable ? [{ handle, element }] : []
  })
  const elements = copied.map(({ element }) => element)
  // Each id is mapped to itself, as copied drawings keep theirs. Only drawings that passed are in
  // the map.
  glueLines(elements, new Map(idsIn(elements).map((id) => [id, id])))
  return {
    drawings: copied.map(({ handle, element }) => ({ handle, xml: writePortable(element) })),
    relationships: [...relationships.values()],
    tableStyles: copyTableStyles(source, elements)
  }
}

/** Each as it lies on the slide itself. One in an alternate content has others that it stands for, and is left out. */
function readPlaced(
  graph: PackageGraph,
  partPath: PartPath,
  wanted: readonly DrawingToCopy[]
): ReadonlyMap<SourceHandle, PortableElement> {
  const root = readPartXml(graph, partPath)
  // An unreadable part leads to an empty copy instead of an error.
  if (!root) return new Map()
  const tree = locateShapeTree(root)
  return new Map(
    wanted.flatMap(({ handle, transform }) => {
      const [drawing] = collectDrawings(tree, handle.nodeId ?? "")
      if (!drawing) return []
      const place = wholeTransform(transform)
      // Has to run before writeTransform, while the drawing still carries its old transform.
      keepPathsInProportion(drawing, place)
      writeTransform(drawing, place)
      // The drawing is written out below without its ancestors, so prefixes declared on those have
      // to be carried onto it first.
      carryNamespaces(drawing, NOWHERE)
      return [[handle, parsePortable(drawing.toString())] as const]
    })
  )
}

const NOWHERE = EditableElement.create("nowhere")

/** On their way out of a group places get fractions. */
const wholeTransform = (transform: SourceTransform): SourceTransform => ({
  ...transform,
  offsetX: asEmu(Math.round(transform.offsetX)),
  offsetY: asEmu(Math.round(transform.offsetY)),
  width: asEmu(Math.round(transform.width)),
  height: asEmu(Math.round(transform.height))
})

export interface Portable {
  readonly relationships: readonly CopiedRelationship[]
  /** Whether it lost nothing, such as a link to another slide. */
  readonly isWhole: boolean
}

/** Takes from an element what can't go along. Undefined for one that is nothing without that. */
export function makePortable(
  graph: PackageGraph,
  partPath: PartPath,
  element: PortableElement
): Portable | undefined {
  // The element is trimmed in place even if the result is undefined in the end, so a caller has to
  // drop it then.
  let isWhole = true
  const relationships = new Map<string, CopiedRelationship>()
  const links = linksOf(element)
  // An id that is missing from the map after this loop is one that can't go along.
  for (const { id } of links) {
    const copied = relationships.get(id) ?? copyRelationship(graph, partPath, id)
    if (copied) relationships.set(id, copied)
  }
  for (const parent of withDescendants(element)) {
    parent.children = parent.children.filter((child) => {
      const isLink = child.name.startsWith("a:hlink")
      const page = child.attributes.get("r:id") ?? ""
      // A link element without an id stays only if it has an action, and one with an id only if
      // that was resolved. A click that leads to another slide by rId3 is therefore removed, since
      // copyRelationship gives nothing for rId3.
      const isKept =
        !LEFT_BEHIND.has(child.name) &&
        !(isLink && (page === "" ? !child.attributes.has("action") : !relationships.has(page)))
      // Side notes are removed too, but on the next line, so losing them doesn't count against
      // isWhole.
      isWhole &&= isKept
      return isKept && !SIDE_NOTES.has(child.name)
    })
  }
  // Checked after the filtering, so that what was just removed can't condemn the rest.
  if (findElementFault(element, { isTolerant: true }) !== undefined) return undefined
  // Gathered anew, because removed children took their names with them. A name that still has no
  // relationship, such as that of a missing picture, rules out the whole element, and
  // relationships that nothing names any more are dropped.
  const named = new Set(linksOf(element).map(({ id }) => id))
  if ([...named].some((id) => !relationships.has(id))) return undefined
  return { isWhole, relationships: [...relationships.values()].filter(({ id }) => named.has(id)) }
}

/** Sounds, and how charts and diagrams come in. */
const LEFT_BEHIND: ReadonlySet<string> = new Set([
  "a:snd",
  "p:sndAc",
  "p:bldDgm",
  "p:bldGraphic",
  "p:bldOleChart"
])

/** What programs note down for themselves. */
export const SIDE_NOTES: ReadonlySet<string> = new Set(["p:custDataLst", "p:extLst"])
