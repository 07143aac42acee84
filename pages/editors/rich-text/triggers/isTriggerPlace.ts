import type { EditorState } from "prosemirror-state"

/** Where a typed character can open a list: at the start of a block, after a blank or after a chip. */
export function isTriggerPlace({ selection, doc }: EditorState): boolean {
  const { from, to } = selection
  return !doc.textBetween(Math.max(from - 1, 0), to).trim()
}
