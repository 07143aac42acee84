/*
 * Unwraps an ordered list that has exactly one item with exactly one paragraph in it; a list of
 * another shape stays as it is.
 */
import { createText } from "../inline/PhrasingBuilder.ts"
import type { List, MarkdownNode, Paragraph } from "../MarkdownNode.ts"
import type { MarkdownTransform } from "./transformPlan.ts"

/** A lone numbered line is no list: it becomes a paragraph that begins with its number. */
export const singleItemOrderedListsToParagraphs: MarkdownTransform = {
  parentTypes: ["root", "blockquote", "listItem", "footnoteDefinition"],
  childTypes: ["list"],
  transformChild(child: MarkdownNode) {
    const { ordered, start, children } = child as List
    const [item] = children
    const paragraph = item?.children[0]
    const isLone = ordered && children.length === 1 && item?.children.length === 1
    // A task item, whose checked is not null, keeps its list, since a paragraph has no place for
    // the checkbox.
    if (!isLone || item.checked !== null || paragraph?.type !== "paragraph") return null
    const text = createText(`${start ?? 1}. `)
    return { ...paragraph, children: [text, ...paragraph.children] } satisfies Paragraph
  }
}
