import { TextSelection } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import { INLINE_ATOM_TRAILING_SPACE } from "../content/composerSchema.ts"

/** Puts the cursor behind the chip at `position` and the space that follows it. */
export function moveCursorPastSlashNode(view: EditorView, position: number): void {
  const { doc, tr } = view.state
  const end = position + 1
  if (position >= 0 && end <= doc.content.size) {
    if (!doc.resolve(end).nodeAfter) tr.insertText(INLINE_ATOM_TRAILING_SPACE, end)
    const target = Math.min(end + INLINE_ATOM_TRAILING_SPACE.length, tr.doc.content.size)
    view.dispatch(tr.setSelection(TextSelection.near(tr.doc.resolve(target))))
  }
  view.focus()
}
