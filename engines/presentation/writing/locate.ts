import type { EditableElement } from "../../office-files/index.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { parseTextHandleNodeId, type TextOwner } from "../reading/text/textHandles.ts"

const DRAWINGS: ReadonlySet<string> = new Set(["sp", "cxnSp", "pic", "graphicFrame", "grpSp"])
/** Children of a shape tree that are no drawings of it. */
const GROUP_PROPERTIES: ReadonlySet<string> = new Set(["nvGrpSpPr", "grpSpPr"])

/** The drawing that a handle names. Those in an alternate content are not found: an edit would reach one branch. */
export const locateDrawing = (root: EditableElement, handle: SourceHandle): EditableElement =>
  locateDrawings(root, [handle])[0]!

/** One for each handle. */
export function locateDrawings(
  root: EditableElement,
  handles: readonly SourceHandle[]
): readonly EditableElement[] {
  const named = new Map(handles.map(({ nodeId = "" }) => [nodeId, [] as EditableElement[]]))
  for (const element of drawingsWithin(locateShapeTree(root))) {
    named.get(drawingIdOf(element) ?? "")?.push(element)
  }
  return handles.map(({ nodeId }) => {
    const found = named.get(nodeId ?? "")!
    if (nodeId !== undefined && found.length === 1) return found[0]!
    throw new Error(`shape handle '${nodeId ?? ""}' names ${found.length} drawings in the file`)
  })
}

const drawingsWithin = (container: EditableElement): readonly EditableElement[] =>
  container.elements.flatMap((element) =>
    element.local === "grpSp" ? [element, ...drawingsWithin(element)] : element
  )

export function locateShapeTree(root: EditableElement): EditableElement {
  const tree = root.find("cSld", "spTree")
  if (!tree) throw new Error(`${root.name} has no drawings`)
  return tree
}

/** Of a shape tree and its groups, those with that id. */
export const collectDrawings = (
  container: EditableElement,
  nodeId: string
): readonly EditableElement[] =>
  drawingsWithin(container).filter((element) => drawingIdOf(element) === nodeId)

/** The id of a drawing stands among what isn't seen of it. */
export function drawingIdOf(element: EditableElement): string | undefined {
  if (!DRAWINGS.has(element.local)) return undefined
  return element.elements
    .find(({ local }) => local.startsWith("nv"))
    ?.child("cNvPr")
    ?.get("id")
}

/** The `a:p` that a handle names, or in which the run stands that it names. */
export const locateParagraph = (root: EditableElement, handle: SourceHandle): EditableElement =>
  locateParagraphs(root, [handle])[0]!

/** One for each handle. */
export function locateParagraphs(
  root: EditableElement,
  handles: readonly SourceHandle[]
): readonly EditableElement[] {
  const tree = locateShapeTree(root)
  const drawings = new Map<string | undefined, EditableElement>()
  for (const drawing of drawingsWithin(tree).toReversed()) {
    drawings.set(drawingIdOf(drawing), drawing)
  }
  return handles.map(({ nodeId }) => {
    const { owner, paragraphIndex = -1 } = parseTextHandleNodeId(nodeId) ?? {}
    const drawing =
      owner?.kind === "shapeSlot"
        ? drawingsBySlot(tree)[owner.orderingSlot]
        : owner && drawings.get(owner.nodeId)
    const paragraph =
      owner && drawing && textBodyOf(drawing, owner)?.childrenNamed("p")[paragraphIndex]
    if (!paragraph) throw new Error(`text handle '${nodeId ?? ""}' names no paragraph in the file`)
    return paragraph
  })
}

function textBodyOf(drawing: EditableElement, owner: TextOwner): EditableElement | undefined {
  if (owner.kind !== "table") return drawing.child("txBody")
  const row = drawing.find("graphic", "graphicData", "tbl")?.childrenNamed("tr")[owner.rowIndex]
  return row?.childrenNamed("tc")[owner.cellIndex]?.child("txBody")
}

/** The `a:r`, `a:fld` or `a:br` that a handle names. Those of a formula's alternatives count in no place. */
export function locateTextRun(root: EditableElement, handle: SourceHandle): EditableElement {
  const runs = locateParagraph(root, handle).elements.filter(isRunElement)
  const run = runs[parseTextHandleNodeId(handle.nodeId)?.runIndex ?? -1]
  if (!run) throw new Error(`text handle '${handle.nodeId ?? ""}' names no run in the file`)
  return run
}

/** Of a shape tree: all but the properties of the tree itself. */
export const isDrawing = ({ local }: EditableElement): boolean => !GROUP_PROPERTIES.has(local)

/** All that lies in a group or on a slide, in drawing order. */
export const drawingsIn = (container: EditableElement): readonly EditableElement[] =>
  container.elements.filter((child) => isDrawing(child) && child.local !== "extLst")

/** By their slots, which count the children name by name, in the order in which the names come first. */
export function drawingsBySlot(tree: EditableElement): readonly EditableElement[] {
  const drawings = tree.elements.filter(isDrawing)
  const names = new Set(drawings.map(({ name }) => name))
  return Array.from(names, (name) => drawings.filter((drawing) => drawing.name === name)).flat()
}

const RUNS: ReadonlySet<string> = new Set(["r", "fld", "br"])
export const isRunElement = ({ local }: EditableElement): boolean => RUNS.has(local)
