import type { TextBody } from "../text/TextBody.ts"
import { withoutTextHandles } from "../text/textHandles.ts"
import type { ShapeNode, SourceTable } from "./ShapeNode.ts"

/**
 * Takes the handles off texts that an editor couldn't find in the file: of shapes in groups without an id, and
 * of all that stands in an alternate content, whose other branches would go on showing the old text.
 */
export function withReadOnlyUnaddressableText(nodes: readonly ShapeNode[]): readonly ShapeNode[] {
  return nodes.map((node) => withAddressableText(node, false, false))
}

function withAddressableText(
  node: ShapeNode,
  isGrouped: boolean,
  isInsideAlternate: boolean
): ShapeNode {
  if (node.kind === "raw") return node
  const isAlternate = isInsideAlternate || isFromAlternateContent(node)
  if (node.kind === "group")
    return {
      ...node,
      children: node.children.map((child) => withAddressableText(child, true, isAlternate))
    }
  if (node.kind === "table" && isAlternate) return withReadOnlyCells(node)
  if (node.kind !== "shape" || !node.textBody) return node
  if (!isAlternate && (!isGrouped || node.nodeId !== undefined)) return node
  return { ...node, textBody: readOnly(node.textBody) }
}

/** Whether the file has it in an alternate content, of which an edit would reach one branch only. */
export const isFromAlternateContent = ({ rawSidecars = [] }: ShapeNode): boolean =>
  rawSidecars.some(
    ({ node, orderingSlot }) => orderingSlot === undefined && node.name === "mc:AlternateContent"
  )

const readOnly = (textBody: TextBody): TextBody => ({
  ...textBody,
  paragraphs: withoutTextHandles(textBody.paragraphs)
})

function withReadOnlyCells(node: SourceTable): SourceTable {
  const rows = node.table.rows.map((row) => ({
    ...row,
    cells: row.cells.map((cell) =>
      cell.textBody ? { ...cell, textBody: readOnly(cell.textBody) } : cell
    )
  }))
  return { ...node, table: { ...node.table, rows } }
}
