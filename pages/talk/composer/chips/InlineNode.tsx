/*
 * Picks the component for an inline node in the editor by the name of its type. Any name without a
 * case is drawn as a chip, so a new inline type needs its own case here. While the parent passes
 * the same view object, memo skips the redraw.
 */
import { memo } from "react"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { CUSTOM_EMOJI_NODE_NAME, PASTED_TEXT_NODE_NAME } from "../content/composerSchema.ts"
import { CustomEmojiNodeComponent } from "./CustomEmojiNode.tsx"
import { PastedTextNode } from "./PastedTextNode.tsx"
import { SlashNodeComponent } from "./SlashNodeComponent.tsx"

/** What stands in the text and is no text. */
export const InlineNode = memo(({ view }: { readonly view: InlineView }) => {
  switch (view.node.type.name) {
    case PASTED_TEXT_NODE_NAME:
      return <PastedTextNode view={view} />
    case CUSTOM_EMOJI_NODE_NAME:
      return <CustomEmojiNodeComponent view={view} />
    default:
      return <SlashNodeComponent view={view} />
  }
})
