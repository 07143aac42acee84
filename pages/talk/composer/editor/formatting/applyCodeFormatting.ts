/*
 * Makes the selection inline code, or replaces it with one code block when its text, as
 * getFormattingLeafText gives it, holds a line end.
 */
import { toggleMark } from "prosemirror-commands"
import type { Command } from "prosemirror-state"
import { getFormattingLeafText } from "./getFormattingLeafText.ts"

/** One line becomes code in the text, several become a block of it. */
export const applyCodeFormatting: Command = (state, dispatch, view) => {
  const { from, to } = state.selection
  const { schema, doc, tr } = state
  const text = doc.textBetween(from, to, "\n", getFormattingLeafText)
  if (!text.includes("\n")) {
    return toggleMark(schema.marks.code!, null, { includeWhitespace: true })(state, dispatch, view)
  }
  // Without dispatch nothing changes, but the answer is still true, as callers that only ask
  // expect.
  dispatch?.(
    tr
      .replaceSelectionWith(schema.nodes.code_block!.create(null, schema.text(text)))
      .scrollIntoView()
  )
  return true
}
