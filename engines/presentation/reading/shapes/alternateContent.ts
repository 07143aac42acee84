import {
  childrenInOrder,
  getChildArray,
  isElement,
  localName,
  type PartPath,
  type XmlElement,
  type XmlNode
} from "../../../office-files/index.ts"
import { choiceRequirementsSupported } from "../origin/choiceRequirementsSupported.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { sidecarOf } from "../origin/rawSidecars.ts"
import { parseRawShapeNode } from "./parseRawShapeNode.ts"
import { parseShapeTreeNode } from "./parseShapeTree.ts"
import type { ShapeNode } from "./ShapeNode.ts"

export interface SelectedBranch {
  /** Counts the "Choice" elements first, then the "Fallback". */
  readonly index: number
  readonly nodes: readonly ShapeNode[]
}

/** Each node keeps the whole element with it, since no branch alone could be written back. */
export function parseAlternateContent(
  element: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): ShapeNode[] {
  const selected = parseSelectedAlternateContentBranch(element, partPath, nextId, orderingSlot)
  if (!selected) return [keepWhole(element, partPath, nextId, orderingSlot)]
  return selected.nodes.map((node) => {
    const whole = sidecarOf("mc:AlternateContent", element, nextId)
    return Object.assign(node, { rawSidecars: [...(node.rawSidecars ?? []), whole] })
  })
}

function keepWhole(
  element: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): ShapeNode {
  return parseRawShapeNode("mc:AlternateContent", element, partPath, nextId, orderingSlot)
}

/** The first branch that requires nothing unknown and holds a drawing that has a reader. */
export function parseSelectedAlternateContentBranch(
  element: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): SelectedBranch | undefined {
  const choices = getChildArray(element, "Choice")
  for (const [index, branch] of [...choices, ...getChildArray(element, "Fallback")].entries()) {
    if (index < choices.length && !choiceRequirementsSupported(branch, element)) continue
    const nodes = parseAlternateContentBranch(branch, partPath, nextId, orderingSlot)
    if (nodes.every(({ kind }) => kind === "raw")) continue
    if (isElement(element)) selectedIndexes.set(element, index)
    return { index, nodes }
  }
  if (isElement(element)) selectedIndexes.set(element, undefined)
  return undefined
}

/** Reading an element tells the branches of all those inside it, so none is read twice to know its branch. */
const selectedIndexes = new WeakMap<XmlElement, number | undefined>()

export function selectedAlternateContentBranchIndex(element: XmlNode): number | undefined {
  if (!isElement(element)) return undefined
  if (!selectedIndexes.has(element)) parseSelectedAlternateContentBranch(element, "", () => "", 0)
  return selectedIndexes.get(element)
}

export function parseAlternateContentBranch(
  branch: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): ShapeNode[] {
  return childrenInOrder(branch, undefined).flatMap(({ name, node }) => {
    if (localName(name) === "AlternateContent")
      // Its nodes keep the outermost element, which holds this one too.
      return (
        parseSelectedAlternateContentBranch(node, partPath, nextId, orderingSlot)?.nodes ??
        keepWhole(node, partPath, nextId, orderingSlot)
      )
    const parsed = parseShapeTreeNode(
      localName(name),
      node,
      undefined,
      partPath,
      nextId,
      orderingSlot
    )
    if (parsed.kind !== "raw") return parsed
    return parseRawShapeNode(name, node, partPath, nextId, orderingSlot)
  })
}
