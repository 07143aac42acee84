import type { MarkdownNode, PhrasingNode } from "../MarkdownNode.ts"
import { getLongList } from "../NodeList.ts"

/** The plain text of inline content, as an image needs it for its alternative text. */
export function extractPlainText(children: readonly PhrasingNode[]): string {
  let text = ""
  for (const node of children) {
    if (node.type === "text" || node.type === "inlineCode") text += node.value
    else if (node.type === "break") text += "\n"
    else if (node.type === "image") text += node.alt
    else if (node.type === "emphasis" || node.type === "strong" || node.type === "link") {
      text += extractPlainText(node.children)
    }
  }
  return text
}

/** `previous` when `node` says the same, so that what was shown keeps its identity. */
export function reuseNode(previous: PhrasingNode | undefined, node: PhrasingNode): PhrasingNode {
  return previous && areNodesEqual(previous, node) ? previous : node
}

const comparedFields = ["type", "data", "value", "url", "title", "alt", "identifier", "label"]

/** Deeper nodes were reused before, or they have changed. */
function areNodesEqual(left: MarkdownNode, right: MarkdownNode, depth = 2): boolean {
  for (const field of comparedFields) {
    if (left[field as keyof MarkdownNode] !== right[field as keyof MarkdownNode]) return false
  }
  const list = getLongList(left)
  const otherList = getLongList(right)
  if (list && otherList) return list.equals(otherList)
  const { children = [] } = left
  const others = right.children ?? []
  return (
    children.length === others.length &&
    children.every((child, index) => {
      const other = others[index] as MarkdownNode
      return child === other || (depth > 0 && areNodesEqual(child, other, depth - 1))
    })
  )
}
