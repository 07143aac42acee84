import type { MarkdownNode, Text } from "#engines/markdown/index.ts"
import {
  findCustomEmojiShortcodes,
  findTrailingCandidateStart
} from "#shared/records/custom-emoji/index.ts"
import { transformPhrasing } from "../transformPhrasing.ts"

/** An emoji of the workspace in a text. Without a shortcode it is the text that it stands for. */
export interface CustomEmojiNode extends MarkdownNode {
  readonly type: "customEmoji"
  readonly shortcode?: string
  readonly value?: string
}

export const customEmojiShortcodesToNodes = transformPhrasing((node, isTrailing) =>
  node.type === "text" ? customEmojiNodesFromText(node as Text, isTrailing) : null
)

function customEmojiNodesFromText(
  { value: text }: Text,
  isTrailing: boolean
): readonly MarkdownNode[] | null {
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
