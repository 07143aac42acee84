/*
 * Draws one emoji node inline, through the renderEmoji that the context provides, with a ring
 * while the node is selected. Without a renderer the short code stands between colons, as in
 * :cat:.
 */
import type { Node } from "prosemirror-model"
import { cn } from "../../../base/design-system/index.ts"
import { useCustomEmojiRuntime } from "./FileMarkdownCustomEmojiRuntimeProvider.tsx"

export interface CustomEmojiNodeViewProps {
  readonly node: Node
  readonly selected: boolean
}

export function CustomEmojiNodeView({ node, selected }: CustomEmojiNodeViewProps) {
  const { renderEmoji } = useCustomEmojiRuntime()
  const { shortcode } = node.attrs as { readonly shortcode: string }
  return (
    <span
      className={cn("inline-block align-baseline", selected && "rounded-xs ring-1 ring-current")}
    >
      {renderEmoji ? renderEmoji(shortcode) : `:${shortcode}:`}
    </span>
  )
}
