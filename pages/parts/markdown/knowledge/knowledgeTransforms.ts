/*
 * Prepares knowledge documents for reading: two transforms drop comments and metadata links from
 * the tree, and a third turns knowledge links into paths. All are built by `mapChildren`, and
 * differ in the parents they visit and in what they give for a child.
 */
import type { Html, Link, MarkdownNode, MarkdownTransform } from "#engines/markdown/index.ts"
import { KNOWLEDGE_BASE_SPECIAL_URI } from "#shared/records/chat/index.ts"
import { isKnowledgeMetadataUri, parseKnowledgeBaseLinkHref } from "../../knowledge/index.ts"

/**
 * HTML comments can be blocks of their own, so their transform visits both lists. Links stand
 * within text and need only the second.
 */
const blocks = ["root", "blockquote", "listItem", "footnoteDefinition"]
const texts = ["paragraph", "heading", "tableCell", "strong", "emphasis", "delete"]

export const HIDE_KNOWLEDGE_HTML_COMMENTS_TRANSFORM = mapChildren([...blocks, ...texts], (child) =>
  child.type === "html" && (child as Html).value.trimStart().startsWith("<!--") ? null : child
)

export const HIDE_KNOWLEDGE_METADATA_LINKS_TRANSFORM = mapChildren(texts, (child) =>
  child.type === "link" && isKnowledgeMetadataUri((child as Link).url) ? null : child
)

export const NORMALIZE_KNOWLEDGE_URI_LINKS_TRANSFORM = mapChildren(texts, (child) => {
  const url = child.type === "link" ? normalizeKnowledgeUriLinkHref((child as Link).url) : null
  // A copy, not a change to the child: `mapChildren` notices a change only by getting another
  // object.
  return url === null ? child : ({ ...child, url } as Link)
})

/** The path of the document that a knowledge link names, with the link's fragment. */
export function normalizeKnowledgeUriLinkHref(href: string): string | null {
  const trimmed = href.trim()
  if (!trimmed.startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)) return null
  const target = parseKnowledgeBaseLinkHref(trimmed)
  if (!target) return null
  // The fragment is taken from the link as written, so `%20` stays encoded. With nothing after the
  // `#` the path goes out without it.
  const hash = trimmed.indexOf("#")
  const fragment = hash === -1 ? "" : trimmed.slice(hash + 1)
  return fragment ? `${target.path}#${fragment}` : target.path
}

/** `map` gives the child itself, another one, or null to drop it. Without a change the list stays. */
function mapChildren(
  parentTypes: readonly string[],
  map: (child: MarkdownNode) => MarkdownNode | null
): MarkdownTransform {
  return {
    parentTypes,
    transform(children) {
      let changed: MarkdownNode[] | undefined
      children.forEach((child, index) => {
        const mapped = map(child)
        // The first change copies the children before it, which were all kept as they are; from
        // then on what `map` gives is added. When b is dropped from [a, b, c], the list starts as
        // [a], and c follows to make [a, c].
        if (mapped !== child) changed ??= children.slice(0, index)
        if (mapped) changed?.push(mapped)
      })
      return changed ?? children
    }
  }
}
