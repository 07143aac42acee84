/*
 * Finds the element name for a node, from a fixed table or, for headings, lists and paragraphs,
 * from the node's own fields. With `undefined` the caller falls back on `hName` or draws no
 * element.
 */
import type { Heading, List, MarkdownNode } from "#engines/markdown/index.ts"
import { getOwn } from "#shared/helpers/values/getOwn.ts"

const tagNames: Readonly<Record<string, string>> = {
  blockquote: "blockquote",
  break: "br",
  code: "pre",
  delete: "del",
  emphasis: "em",
  footnoteDefinition: "div",
  footnoteReference: "sup",
  image: "img",
  inlineCode: "code",
  link: "a",
  listItem: "li",
  specialUriLink: "div",
  strong: "strong",
  table: "table",
  tableCell: "td",
  tableRow: "tr",
  thematicBreak: "hr"
}

/** The element that a node renders as, if its type has one. */
export function getNodeTagName(node: MarkdownNode): string | undefined {
  switch (node.type) {
    case "heading":
      // Keeps the level between 1 and 6: a missing depth gives `h1`, a depth of 9 gives `h6`.
      return `h${Math.min(Math.max((node as Partial<Heading>).depth ?? 1, 1), 6)}`
    case "list":
      return (node as List).ordered ? "ol" : "ul"
    case "paragraph":
      return node.data?.hName === "div" ? "div" : "p"
    default:
      return getOwn(tagNames, node.type)
  }
}
