/*
 * Makes Enter inside a heading split it and turn the second half into a paragraph.
 */
import { keymap } from "prosemirror-keymap"
import type { Command } from "prosemirror-state"
import { getCurrentBlockType } from "./blockTypes.ts"

const splitHeading: Command = (state, dispatch) => {
  const { $from, empty } = state.selection
  // At either edge, as with a selected range, the command returns false and leaves Enter to the
  // handlers that follow.
  const isInside = $from.parentOffset > 0 && $from.parentOffset < $from.parent.content.size
  if (!empty || !isInside || !getCurrentBlockType({ state }).startsWith("heading")) return false
  const { paragraph } = state.schema.nodes
  dispatch?.(state.tr.split($from.pos, 1, [{ type: paragraph! }]).scrollIntoView())
  return true
}

/** What stands behind the cursor in a heading goes on as text. */
export const HeadingEnterBehavior = keymap({ Enter: splitHeading })
