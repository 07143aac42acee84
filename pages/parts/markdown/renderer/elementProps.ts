import {
  type Code,
  type Image,
  type Link,
  type List,
  type ListItem,
  type MarkdownNode,
  sanitizeMarkdownUrl
} from "#engines/markdown/index.ts"
import type { MarkdownRenderOptions } from "./MarkdownComponents.ts"

export type ElementProps = Readonly<Record<string, unknown>>

const noProps: ElementProps = {}
/** Its marks and its edge stand where its own words begin, whatever the text around it is written in. */
const ownDirection: ElementProps = { dir: "auto" }
const unfinished: ElementProps = { "data-unfinished": true }
const optimistic: ElementProps = { "data-optimistic": true }

/** What is not settled about the node yet, for styles and for components that draw it. */
export function getFlagProps({ data }: MarkdownNode): ElementProps {
  const flags = data?.quorvelMarkdown
  if (flags?.unfinished) return flags.optimistic ? { ...unfinished, ...optimistic } : unfinished
  return flags?.optimistic ? optimistic : noProps
}

/** What transforms and the node's own fields say about its element. */
export function getHProperties(node: MarkdownNode, tagName: string): ElementProps {
  const own = getFieldProps(node, tagName)
  const { hProperties } = node.data ?? {}
  return hProperties ? { ...own, ...hProperties } : own
}

function getFieldProps(node: MarkdownNode, tagName: string): ElementProps {
  if (tagName === "a" && node.type === "link") {
    return { target: "_blank", rel: "noopener noreferrer", title: (node as Link).title }
  }
  if (tagName === "img" && node.type === "image") {
    const { alt, title } = node as Image
    return { alt, title }
  }
  if (tagName === "code" && node.type === "code") {
    const { lang } = node as Code
    return lang ? { className: `language-${lang}` } : noProps
  }
  if (node.type === "footnoteDefinition") return { className: "markdown-footnote" }
  if (node.type === "listItem" && typeof (node as ListItem).checked === "boolean") {
    return { className: "markdown-task" }
  }
  if (tagName === "ol") {
    const { start } = node as List
    return start === null || start === 1 ? ownDirection : { ...ownDirection, start }
  }
  return tagName === "ul" || tagName === "blockquote" ? ownDirection : noProps
}

/** The address of a link or a picture, when it is one that may be used. */
export function getUrlProps(node: MarkdownNode, { allowUrl }: MarkdownRenderOptions): ElementProps {
  if (node.type !== "link" && node.type !== "image") return noProps
  const url = sanitizeMarkdownUrl((node as Link | Image).url, allowUrl)
  if (url === null) return noProps
  return node.type === "link" ? { href: url } : { src: url }
}
