import type { MarkdownNode, MarkdownTransform } from "#engines/markdown/index.ts"

export const STREAMING_CARET_TYPE = "streamingCaret"
const CARET: MarkdownNode = { type: STREAMING_CARET_TYPE }

const textBlocks: ReadonlySet<string> = new Set(["paragraph", "heading", "tableCell"])
const containers: ReadonlySet<string> = new Set([
  "blockquote",
  "list",
  "listItem",
  "table",
  "tableRow"
])
const INLINE_WRAPPERS: ReadonlySet<string> = new Set(["delete", "emphasis", "strong"])

type Nodes = readonly MarkdownNode[]

/** Shows where a text ends that is being written. Give it to the text as a constant list. */
export const CARET_TRANSFORMS: readonly MarkdownTransform[] = [
  { parentTypes: ["root"], transform: (blocks) => withEndInLast(blocks) ?? blocks }
]

/** The node with the caret at its end. Null for one that takes none, such as code. */
export function withEnd(node: MarkdownNode, isLinkOpen: boolean): MarkdownNode | null {
  const { type, children = [] } = node
  if (textBlocks.has(type)) {
    return { ...node, children: [...(isLinkOpen ? withoutOpenLink(children) : children), CARET] }
  }
  const ended = containers.has(type) ? withEndInLast(children) : null
  return ended && { ...node, children: ended }
}

function withEndInLast(nodes: Nodes): Nodes | null {
  const last = nodes.at(-1)
  const ended = last && withEnd(last, endsInOpenLink(last.children ?? []))
  return ended ? [...nodes.slice(0, -1), ended] : null
}

function endsInOpenLink(inlines: Nodes): boolean {
  const last = inlines.at(-1)
  if (!last) return false
  if (last.type === "link") return last.data?.quorvelMarkdown?.optimistic === true
  return INLINE_WRAPPERS.has(last.type) && endsInOpenLink(last.children ?? [])
}

/** Nobody can follow a link whose address is still being written: its words stand as they are. */
export function withoutOpenLink(inlines: Nodes): Nodes {
  const last = inlines.at(-1)
  const { type = "", children = [] } = last ?? {}
  if (type === "link") return [...inlines.slice(0, -1), ...children]
  if (!last || !INLINE_WRAPPERS.has(type)) return inlines
  const unwrapped = withoutOpenLink(children)
  return unwrapped === children
    ? inlines
    : [...inlines.slice(0, -1), { ...last, children: unwrapped }]
}
