/*
 * Joins the two halves of emojis in Markdown: the transform puts `customEmoji` nodes into the
 * tree, and the component under that same key draws them.
 */
import type { MarkdownTransform } from "#engines/markdown/index.ts"
import type { MarkdownComponents } from "../renderer/MarkdownComponents.ts"
import { CustomEmojiMarkdownNode } from "./CustomEmojiMarkdownNode.tsx"
import { customEmojiShortcodesToNodes } from "./customEmojiShortcodesToNodes.ts"

export const CUSTOM_EMOJI_MARKDOWN_COMPONENTS: MarkdownComponents = {
  customEmoji: CustomEmojiMarkdownNode
}

export const CUSTOM_EMOJI_MARKDOWN_TRANSFORMS: readonly MarkdownTransform[] = [
  customEmojiShortcodesToNodes
]
