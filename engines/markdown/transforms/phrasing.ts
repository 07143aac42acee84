import type { Emphasis, PhrasingNode } from "../MarkdownNode.ts"
import { mapNodes } from "./transformPlan.ts"

type Replace = (node: PhrasingNode) => readonly PhrasingNode[] | null | undefined

/**
 * Replaces inline nodes also inside emphasis, but never in a link: its text links already. Nothing when
 * no node was replaced.
 */
export function mapPhrasingOutsideLinks(
  children: readonly PhrasingNode[],
  replace: Replace
): readonly PhrasingNode[] | null {
  const changed = mapNodes(children, (child) => phrasingReplacement(child, replace))
  return changed === children ? null : changed
}

function phrasingReplacement(
  node: PhrasingNode,
  replace: Replace
): readonly PhrasingNode[] | null | undefined {
  if (node.type === "link") return null
  if (!isEmphasis(node)) return replace(node)
  const children = mapPhrasingOutsideLinks(node.children, replace)
  return children && [{ ...node, children }]
}

function isEmphasis(node: PhrasingNode): node is Emphasis {
  return node.type === "strong" || node.type === "emphasis" || node.type === "delete"
}
