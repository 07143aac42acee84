/*
 * Two commands that remove the custom emoji directly before or after the caret as one whole node.
 * With a selection or another neighbour they return false, so the next handler of the key gets its
 * turn. Without `dispatch` they only tell whether they would apply.
 */
import type { Command } from "prosemirror-state"
import { CUSTOM_EMOJI_NODE_NAME } from "../../content/composerSchema.ts"

/** Takes away the emoji just before the caret. Browsers would only step into it. */
export const deleteAdjacentCustomEmojiBackward: Command = ({ selection, tr }, dispatch) => {
  const { nodeBefore, pos } = selection.$from
  if (!selection.empty || nodeBefore?.type.name !== CUSTOM_EMOJI_NODE_NAME) return false
  dispatch?.(tr.delete(pos - nodeBefore.nodeSize, pos).scrollIntoView())
  return true
}

export const deleteAdjacentCustomEmojiForward: Command = ({ selection, tr }, dispatch) => {
  const { nodeAfter, pos } = selection.$from
  if (!selection.empty || nodeAfter?.type.name !== CUSTOM_EMOJI_NODE_NAME) return false
  dispatch?.(tr.delete(pos, pos + nodeAfter.nodeSize).scrollIntoView())
  return true
}
