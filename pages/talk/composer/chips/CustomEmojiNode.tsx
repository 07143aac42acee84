/*
 * Draws a custom emoji from the shortcode in its node's attributes, once for the live editor view
 * and once for a bare document node. Both pass on the colon form, so party becomes :party:, but
 * only the editor's shows it as a title and keeps it out of text selection.
 */
import type { Node } from "prosemirror-model"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { CustomEmoji } from "../../../parts/markdown/index.ts"

interface EmojiAttrs {
  readonly shortcode: string
}

/** An emoji of the workspace in the composer. */
export function CustomEmojiNodeComponent({ view }: { readonly view: InlineView }) {
  const { shortcode } = view.node.attrs as EmojiAttrs
  const value = `:${shortcode}:`
  return (
    <span title={value} className="inline-block select-none">
      <CustomEmoji shortcode={shortcode} value={value} />
    </span>
  )
}

/** The same in a message. */
export function ReadOnlyCustomEmojiNodeComponent({ node }: { readonly node: Node }) {
  const { shortcode } = node.attrs as EmojiAttrs
  return (
    <span className="inline-block">
      <CustomEmoji shortcode={shortcode} value={`:${shortcode}:`} />
    </span>
  )
}
