/*
 * Turns the inline nodes of markdown into three forms: plain text, markdown and HTML. Each form
 * has a function that walks the tree and calls itself for children. The markdown and HTML
 * functions share one table of paired marks and fall back on the plain text function for leaves,
 * which they then escape where their format needs it. A node of a type without a case, such as a
 * table cell, yields just its content.
 */
import {
  type Image,
  type Link,
  type MarkdownNode,
  sanitizeMarkdownUrl
} from "#engines/markdown/index.ts"

/** A node that may have any of the fields that hold text. */
type TextNode = MarkdownNode & { readonly value?: unknown; readonly alt?: unknown }

/** What a reader sees of the content of a line. */
export function serializePhrasingContentToText(node: MarkdownNode): string {
  // The order counts: a node's own value wins over its alt, and children are read when neither is
  // a string.
  const { type, value, alt, children = [] } = node as TextNode
  if (type === "break") return "\n"
  if (typeof value === "string") return value
  if (typeof alt === "string") return alt
  return children.map(serializePhrasingContentToText).join("")
}

const marks: Readonly<Record<string, readonly [markdown: string, tagName: string]>> = {
  delete: ["~~", "del"],
  emphasis: ["*", "em"],
  strong: ["**", "strong"]
}

export function phrasingToMarkdown(node: MarkdownNode): string {
  const [mark] = marks[node.type] ?? []
  // A function, so that children are walked just where a case uses them.
  const content = () => (node.children ?? []).map(phrasingToMarkdown).join("")
  if (mark) return `${mark}${content()}${mark}`
  switch (node.type) {
    case "break":
      return "<br>"
    case "image": {
      const { alt, url } = node as Image
      return `![${escapeMarkdown(alt)}](<${url}>)`
    }
    case "inlineCode": {
      const code = serializePhrasingContentToText(node)
      // The fence must be longer than any run of backticks inside: for a``b the longest run is 2,
      // so the fence has 3. Code without backticks gets 1 and needs no spaces.
      const fence = "`".repeat(longestRun(code, /`+/g) + 1)
      const space = fence.length > 1 ? " " : ""
      return `${fence}${space}${code}${space}${fence}`
    }
    case "inlineMath":
      return `$${serializePhrasingContentToText(node)}$`
    case "link":
      return `[${content()}](<${(node as Link).url}>)`
    case "text":
      return escapeMarkdown(serializePhrasingContentToText(node))
    default:
      return node.children ? content() : serializePhrasingContentToText(node)
  }
}

export function phrasingToHtml(node: MarkdownNode): string {
  const [, tagName] = marks[node.type] ?? []
  const content = () => (node.children ?? []).map(phrasingToHtml).join("")
  if (tagName) return `<${tagName}>${content()}</${tagName}>`
  switch (node.type) {
    case "break":
      return "<br>"
    case "inlineCode":
      return `<code>${escapeHtml(serializePhrasingContentToText(node))}</code>`
    case "link": {
      const url = sanitizeMarkdownUrl((node as Link).url)
      // A link whose address is refused keeps its words and loses the tag.
      return url === null ? content() : `<a href="${escapeHtml(url)}">${content()}</a>`
    }
    default:
      return node.children ? content() : escapeHtml(serializePhrasingContentToText(node))
  }
}

function longestRun(text: string, runs: RegExp): number {
  // The 0 covers text without a match, for which Math.max alone would give -Infinity.
  return Math.max(0, ...Array.from(text.matchAll(runs), ([run]) => run.length))
}

function escapeMarkdown(text: string): string {
  return text.replace(/[\\`*_~[\]<$]/g, "\\$&")
}

export function escapeHtml(text: string): string {
  // The ampersand goes first. Later, it would turn the &lt; made from < into &amp;lt;.
  return text
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;")
}
