import {
  addPartRelationship,
  changePartXml,
  decodeXml,
  type EditableElement,
  nextRelationshipId,
  type PackageGraph,
  partBytesAt,
  type PartPath,
  relativeTarget
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { PartOutline } from "../reading/deck/readDrawingParts.ts"
import { readChangedPptx } from "../reading/deck/readPptx.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { drawingsBySlot, isDrawing, locateDrawing, locateShapeTree } from "../writing/locate.ts"

/**
 * The deck with another package. What it shows is read from there, so nobody changes a model's records by
 * hand, and no edit can show what its file doesn't say.
 */
export const withPackage = (source: PptxSourceModel, graph: PackageGraph): PptxSourceModel =>
  graph === source.packageGraph ? source : readChangedPptx(source, graph)

/** The deck with something changed in the XML of one part, and the very same deck when nothing has changed. */
export function changePart(
  source: PptxSourceModel,
  partPath: PartPath,
  change: (root: EditableElement) => void
): PptxSourceModel {
  let outline: PartOutline | undefined
  const graph = changePartXml(source.packageGraph, partPath, (root) => {
    const drawings = root.find("cSld", "spTree")?.elements ?? []
    change(root)
    outline = outlineOf(root, partPath, drawings)
  })
  return graph === source.packageGraph ? source : readChangedPptx(source, graph, outline)
}

/**
 * The changed part with nothing in the drawings that are as they were: reading them again would take most of
 * the time. Only when all stand where they stood, and no animation is read with them.
 */
function outlineOf(
  root: EditableElement,
  partPath: PartPath,
  before: readonly EditableElement[]
): PartOutline | undefined {
  const drawings = root.find("cSld", "spTree")?.elements ?? []
  const isSame =
    drawings.length === before.length && drawings.every((one, at) => one === before[at])
  const isAnimated = root.elements.some(
    ({ local }) => local === "timing" || local === "AlternateContent"
  )
  if (drawings.length === 0 || !isSame || isAnimated) return undefined
  const emptied = new Set<number>()
  const instead = new Map<EditableElement, string>()
  drawingsBySlot(locateShapeTree(root)).forEach((drawing, slot) => {
    if (!drawing.isUntouched) return
    emptied.add(slot)
    instead.set(drawing, `<${drawing.name}/>`)
  })
  return { partPath, xml: root.toString(instead), emptied }
}

/** Changes the element of one drawing. */
export const changeDrawing = (
  source: PptxSourceModel,
  handle: SourceHandle,
  change: (drawing: EditableElement) => void
): PptxSourceModel =>
  changePart(source, handle.partPath, (root) => change(locateDrawing(root, handle)))

/** With nothing else on its slide. For previews: what is drawn often should not wait for its neighbours. */
export const withShapeAlone = (source: PptxSourceModel, handle: SourceHandle): PptxSourceModel =>
  changePart(source, handle.partPath, (root) => {
    const kept = new Set<EditableElement>()
    for (let one: EditableElement | null = locateDrawing(root, handle); one; one = one.parent) {
      kept.add(one)
    }
    for (const element of locateShapeTree(root).elements) {
      if (isDrawing(element) && !kept.has(element)) element.remove()
    }
  })

export interface LinkedPackage {
  readonly graph: PackageGraph
  /** For the attribute that names the link. */
  readonly relationshipId: string
}

/**
 * Links one part to another. `type` is one of `RELATIONSHIP_TYPES`, in strict decks too. Nobody takes links or
 * parts away: those that are no longer named go by themselves.
 */
export function linkParts(
  graph: PackageGraph,
  from: PartPath,
  type: string,
  to: PartPath
): LinkedPackage {
  const relationshipId = nextRelationshipId(graph, from)
  const link = { id: relationshipId, type, target: relativeTarget(from, to) }
  return { graph: addPartRelationship(graph, from, link), relationshipId }
}

/** An id that no drawing of the part has, in ink and unused alternatives neither. */
export const nextDrawingShapeId = (graph: PackageGraph, partPath: PartPath): string =>
  nextDrawingShapeIds(graph, partPath, 1)[0]!

export const nextDrawingShapeIds = (
  graph: PackageGraph,
  partPath: PartPath,
  count: number
): readonly string[] => nextFreeIds(graph, [partPath], { ...DRAWING_IDS, count }).map(String)

/** For the list of slides in the presentation part. */
export const nextSlideNumericId = ({ packageGraph, presentation }: PptxSourceModel): number =>
  nextFreeIds(packageGraph, [presentation.partPath], { ...SLIDE_IDS, count: 1 })[0]!

/** For the lists of layouts that masters have. Masters themselves have ids of the same kind. */
export const nextLayoutNumericIds = (
  { packageGraph, presentation, slideMasters }: PptxSourceModel,
  count: number
): readonly number[] => {
  const lists = [presentation, ...slideMasters].map(({ partPath }) => partPath)
  return nextFreeIds(packageGraph, lists, { ...LAYOUT_IDS, count })
}

const idsOf = (names: string): RegExp =>
  new RegExp(`<(?:[^\\s<>:/]+:)?(?:${names})\\s(?:[^<>]*?\\s)?id\\s*=\\s*["'](\\d+)["']`, "g")

const DRAWING_IDS = { written: idsOf("cNvPr"), smallest: 2, largest: 2_147_483_647 }
const SLIDE_IDS = { written: idsOf("sldId"), smallest: 256, largest: 2_147_483_647 }
const LAYOUT_IDS = {
  written: idsOf("sldMasterId|sldLayoutId"),
  smallest: 2_147_483_648,
  largest: 4_294_967_295
}

interface WantedIds {
  readonly written: RegExp
  readonly smallest: number
  readonly largest: number
  readonly count: number
}

/** From one above the largest on, or the first free ones in decks that have the largest there is. */
function nextFreeIds(
  graph: PackageGraph,
  partPaths: readonly PartPath[],
  { written, smallest, largest, count }: WantedIds
): readonly number[] {
  const text = partPaths
    .map((partPath) => decodeXml(partBytesAt(graph, partPath) ?? new Uint8Array()))
    .join("")
  const used = new Set(Array.from(text.matchAll(written), ([, id]) => Number(id)))
  let next = smallest
  for (const id of used) next = Math.max(next, id + 1)
  return Array.from({ length: count }, () => {
    if (next > largest) next = smallest
    while (used.has(next)) next += 1
    next += 1
    return next - 1
  })
}
