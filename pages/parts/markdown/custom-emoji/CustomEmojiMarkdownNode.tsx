/*
 * Draws a Markdown node as a custom emoji with a tooltip; a node without a usable shortcode shows
 * its plain value instead.
 */
import type { MarkdownNodeProps } from "../renderer/MarkdownComponents.ts"
import { CustomEmoji } from "./CustomEmoji.tsx"
import type { CustomEmojiNode } from "./customEmojiShortcodesToNodes.ts"

export function CustomEmojiMarkdownNode({ node }: MarkdownNodeProps<CustomEmojiNode>) {
  const { shortcode, value } = node
  if (typeof shortcode !== "string" || shortcode === "") return value
  return <CustomEmoji shortcode={shortcode} value={value ?? `:${shortcode}:`} hasTooltip />
}
