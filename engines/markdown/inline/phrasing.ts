import type { PhrasingNode } from "../MarkdownNode.ts"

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
