import type { PartPath } from "../package/PackageGraph.ts"
import type { ShapeNode } from "../source/ShapeNode.ts"
import type { SourceHandle } from "../source/SourceHandle.ts"
import type { TextBody } from "./TextBody.ts"

/** Names one paragraph, or one run of it. */
export interface TextHandleAddress {
  readonly owner: TextOwner
  readonly paragraphIndex: number
  readonly runIndex?: number
}

export type TextOwner =
  | { readonly kind: "shape"; readonly nodeId: string }
  /** A drawing without an id, by its place on the slide. */
  | { readonly kind: "shapeSlot"; readonly orderingSlot: number }
  | {
      readonly kind: "table"
      readonly nodeId: string
      readonly rowIndex: number
      readonly cellIndex: number
    }

export interface TableCellPlace {
  readonly rowIndex: number
  readonly cellIndex: number
}

/**
 * An editor takes the id apart again, and renumbers all ids that begin alike. The end is put together first: a
 * short text is one piece in memory, a longer one keeps all pieces it was made of, and a deck has thousands.
 */
export function textHandleNodeId({ owner, paragraphIndex, runIndex }: TextHandleAddress): string {
  const place =
    runIndex === undefined ? `:p:${paragraphIndex}` : `:p:${paragraphIndex}:r:${runIndex}`
  return ownerId(owner) + place
}

function ownerId(owner: TextOwner): string {
  if (owner.kind === "shape") return `text:shape:${owner.nodeId}`
  if (owner.kind === "shapeSlot") return `text:slot:${owner.orderingSlot}`
  const cell = `:${owner.rowIndex}:${owner.cellIndex}`
  return `text:table:${owner.nodeId}` + cell
}

/** None for a text that nobody could find again: a cell of a table without an id. */
export function textNodeId(
  kind: "paragraph" | "run",
  ownerNodeId: string | undefined,
  ownerOrderingSlot: number,
  paragraphIndex: number,
  runIndex: number,
  tableCell: TableCellPlace | undefined
): string | undefined {
  if (tableCell && ownerNodeId === undefined) return undefined
  const owner: TextOwner =
    ownerNodeId === undefined
      ? { kind: "shapeSlot", orderingSlot: ownerOrderingSlot }
      : tableCell
        ? { kind: "table", nodeId: ownerNodeId, ...tableCell }
        : { kind: "shape", nodeId: ownerNodeId }
  return textHandleNodeId(
    kind === "run" ? { owner, paragraphIndex, runIndex } : { owner, paragraphIndex }
  )
}

export function textHandle(
  partPath: PartPath,
  nodeId: string | undefined,
  orderingSlot: number
): SourceHandle | undefined {
  return nodeId === undefined ? undefined : { partPath, nodeId, orderingSlot }
}

/**
 * Takes the handles off texts in groups that an editor couldn't find in the file: shapes without an id, and
 * those out of an alternate content.
 */
export function withReadOnlyUnaddressableGroupedText(
  nodes: readonly ShapeNode[]
): readonly ShapeNode[] {
  return nodes.map((node) => withAddressableText(node, false, false))
}

function withAddressableText(
  node: ShapeNode,
  isGrouped: boolean,
  isInsideAlternate: boolean
): ShapeNode {
  if (node.kind === "raw") return node
  const isAlternate =
    isInsideAlternate ||
    (node.rawSidecars ?? []).some(
      ({ node, orderingSlot }) => orderingSlot === undefined && node.name === "mc:AlternateContent"
    )
  if (node.kind === "group")
    return {
      ...node,
      children: node.children.map((child) => withAddressableText(child, true, isAlternate))
    }
  if (!isGrouped || node.kind !== "shape" || !node.textBody) return node
  if (node.nodeId !== undefined && !isAlternate) return node
  return { ...node, textBody: withoutTextHandles(node.textBody) }
}

export function withoutTextHandles(textBody: TextBody): TextBody {
  const paragraphs = textBody.paragraphs.map((paragraph) => {
    const runs = paragraph.runs.map((run) => withoutHandle(run))
    return { ...withoutHandle(paragraph), runs }
  })
  return { ...textBody, paragraphs }
}

function withoutHandle<Item extends { readonly handle?: SourceHandle }>(
  item: Item
): Omit<Item, "handle"> {
  const { handle: _handle, ...others } = item
  return others
}
