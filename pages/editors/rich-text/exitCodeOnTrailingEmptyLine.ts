/*
 * Lets a key leave a code block from its empty last line, and returns false elsewhere so that
 * other commands can handle the key.
 */
import { exitCode } from "prosemirror-commands"
import { TextSelection, type Command } from "prosemirror-state"

/** A second line end at the end of code leaves it. */
export const exitCodeOnTrailingEmptyLine: Command = (state, dispatch, view) => {
  const { $head, empty } = state.selection
  const { parent } = $head
  const isAtEnd = empty && $head.parentOffset === parent.content.size
  if (!parent.type.spec.code || !isAtEnd || !parent.textContent.endsWith("\n")) return false
  const next = state.doc.resolve($head.after()).nodeAfter
  if (next?.type.name !== "paragraph") return exitCode(state, dispatch, view)
  // `$head.after()` lies between the two blocks; one further is inside the paragraph.
  const inNext = TextSelection.create(state.doc, $head.after() + 1)
  dispatch?.(state.tr.setSelection(inNext).scrollIntoView())
  return true
}
