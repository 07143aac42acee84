import type { MarkdownNode, MarkdownTransform, Text } from "#engines/markdown/index.ts"
import {
  findCustomEmojiShortcodes,
  findTrailingCandidateStart
} from "#shared/records/custom-emoji/index.ts"

/** An emoji of the workspace in a text. Without a shortcode it is the text that it stands for. */
export interface CustomEmojiNode extends MarkdownNode {
  readonly type: "customEmoji"
  readonly shortcode?: string
  readonly value?: string
}

type Children = readonly MarkdownNode[]
type Replace = (node: MarkdownNode, isTrailing: boolean) => Children | null

export const customEmojiShortcodesToNodes: MarkdownTransform = {
  parentTypes: ["paragraph", "heading", "tableCell"],
  transform: (children, parent) =>
    mapPhrasingWithTrailingFlag(
      children,
      parent.data?.quorvelMarkdown?.unfinished === true,
      (node, isTrailing) =>
        node.type === "text" ? customEmojiNodesFromText(node as Text, isTrailing) : null
    ) ?? children
}

/** `replace` learns which node is the open end of a text that is still being written. */
export function mapPhrasingWithTrailingFlag(
  children: Children,
  isParentUnfinished: boolean,
  replace: Replace
): Children | null {
  let changed: MarkdownNode[] | null = null
  children.forEach((child, index) => {
    const isTrailing = isParentUnfinished && index === children.length - 1
    const replacement = replacePhrasing(child, isTrailing, replace)
    if (replacement) changed ??= children.slice(0, index)
    changed?.push(...(replacement ?? [child]))
  })
  return changed
}

function replacePhrasing(
  child: MarkdownNode,
  isTrailing: boolean,
  replace: Replace
): Children | null {
  if (child.type === "link") return null
  if (child.type !== "strong" && child.type !== "emphasis" && child.type !== "delete") {
    return replace(child, isTrailing)
  }
  const children = mapPhrasingWithTrailingFlag(child.children ?? [], isTrailing, replace)
  return children && [{ ...child, children }]
}

function customEmojiNodesFromText({ value: text }: Text, isTrailing: boolean): Children | null {
  if (!text.includes(":")) return null
  const matches = findCustomEmojiShortcodes(text)
  const lastEnd = matches.at(-1)?.end ?? -1
  // What may become an emoji with the next words is held back until then.
  const openStart = isTrailing
    ? findTrailingCandidateStart(text, Math.max(lastEnd, 0), lastEnd)
    : undefined
  if (matches.length === 0 && openStart === undefined) return null
  const nodes: MarkdownNode[] = []
  let index = 0
  const addText = (end: number) => {
    if (end > index) nodes.push({ type: "text", value: text.slice(index, end) } as Text)
  }
  for (const { start, end, shortcode, value } of matches) {
    addText(start)
    const emoji: CustomEmojiNode = { type: "customEmoji", shortcode, value }
    nodes.push(emoji)
    index = end
  }
  addText(openStart ?? text.length)
  return nodes
}
