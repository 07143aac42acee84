/*
 * Resolves handles to the elements they name in a slide's XML, and throws when a handle leads
 * nowhere. Both lookups start at the shape tree under `cSld`. A drawing is sought by id through
 * nested groups; a run is reached from its drawing or table cell by way of text body, paragraph
 * and run index. Nothing is changed on the way, so the caller gets the live element to edit.
 */
import type { EditableElement } from "../../office-files/index.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { parseTextHandleNodeId, type TextOwner } from "../reading/text/textHandles.ts"

const DRAWINGS: ReadonlySet<string> = new Set(["sp", "cxnSp", "pic", "graphicFrame", "grpSp"])
/** Children of a shape tree that are no drawings of it. */
const GROUP_PROPERTIES: ReadonlySet<string> = new Set(["nvGrpSpPr", "grpSpPr"])

/** The drawing that a handle names in the part. */
export function locateShapeTreeNodeInPart(
  root: EditableElement,
  { nodeId }: SourceHandle,
  editName: string
): EditableElement {
  const tree = root.find("cSld", "spTree")
  // A missing tree or id gives an empty list, so both end in the "no longer matches" error below.
  const found = tree && nodeId !== undefined ? collectDrawings(tree, nodeId) : []
  if (found.length > 1) {
    throw new Error(
      `writePptx: duplicate shape id '${nodeId}' in the same drawing part is not supported`
    )
  }
  if (!found[0]) {
    throw new Error(`writePptx: ${editName} handle '${nodeId ?? ""}' no longer matches source XML`)
  }
  return found[0]
}

function collectDrawings(container: EditableElement, nodeId: string): EditableElement[] {
  // A group comes before its own members, and only `grpSp` is entered, so drawings inside other
  // wrappers are not found.
  return container.elements.flatMap((element) => [
    ...(drawingIdOf(element) === nodeId ? [element] : []),
    ...(element.local === "grpSp" ? collectDrawings(element, nodeId) : [])
  ])
}

/** The id of a drawing stands among what isn't seen of it. */
export function drawingIdOf(element: EditableElement): string | undefined {
  if (!DRAWINGS.has(element.local)) return undefined
  return element.elements
    .find(({ local }) => local.startsWith("nv"))
    ?.child("cNvPr")
    ?.get("id")
}

/** The `a:r`, `a:fld` or `a:br` that a handle names. */
export function locateTextRun(root: EditableElement, { nodeId }: SourceHandle): EditableElement {
  const address = parseTextHandleNodeId(nodeId)
  // Compared with undefined because 0 is a valid index, that of the first run.
  if (address?.runIndex === undefined) {
    throw new Error(`writePptx: unsupported text run handle '${nodeId ?? ""}'`)
  }
  const paragraphs = locateTextBody(root, address.owner)?.childrenNamed("p")
  // Paragraph properties take no index: among `pPr`, `r`, `br`, `r`, index 2 is the second `r`.
  const runs = paragraphs?.[address.paragraphIndex]?.elements.filter(({ local }) => RUNS.has(local))
  const run = runs?.[address.runIndex]
  if (!run) throw new Error(`writePptx: text edit handle '${nodeId}' no longer matches source XML`)
  return run
}

const RUNS: ReadonlySet<string> = new Set(["r", "fld", "br"])

function locateTextBody(root: EditableElement, owner: TextOwner): EditableElement | undefined {
  const tree = root.find("cSld", "spTree")
  if (!tree) return undefined
  if (owner.kind === "shapeSlot") {
    // Slots count from 0 after the tree's own properties are left out, and only at the top level.
    const drawings = tree.elements.filter(({ local }) => !GROUP_PROPERTIES.has(local))
    return drawings[owner.orderingSlot]?.child("txBody")
  }
  const [drawing] = collectDrawings(tree, owner.nodeId)
  if (owner.kind === "shape") return drawing?.child("txBody")
  const row = drawing?.find("graphic", "graphicData", "tbl")?.childrenNamed("tr")[owner.rowIndex]
  return row?.childrenNamed("tc")[owner.cellIndex]?.child("txBody")
}
