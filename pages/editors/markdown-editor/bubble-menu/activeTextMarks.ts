/*
 * Finds which text marks the selection touches and toggles one of them, both by the same list of
 * names.
 */
import { toggleMark } from "prosemirror-commands"
import type { EditorState } from "prosemirror-state"
import type { FileMarkdownEditor } from "../editor/FileMarkdownEditor.ts"

const textMarks = ["strong", "em", "underline", "strikethrough", "code"] as const
export type TextMark = (typeof textMarks)[number]

export function getActiveTextMarks({ doc, schema, selection }: EditorState): TextMark[] {
  const { from, to } = selection
  // One marked piece of the range is enough. An empty selection covers no text and gives an empty
  // list.
  return textMarks.filter((mark) => doc.rangeHasMark(from, to, schema.marks[mark]!))
}

export function toggleTextMark(editor: FileMarkdownEditor, mark: TextMark): void {
  const toggle = toggleMark(editor.state.schema.marks[mark]!)
  toggle(editor.state, (transaction) => editor.dispatch(transaction))
  editor.focus()
}
