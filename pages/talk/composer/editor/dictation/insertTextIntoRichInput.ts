import { Selection, type EditorState, type Transaction } from "prosemirror-state"
import type { EditorContent } from "../../content/EditorContent.ts"
import { serializeEditorDocument } from "../../content/serializeEditorDocument.ts"

/** The content with a dictated text in place of the selection. Undefined when nothing was said. */
export function insertTextIntoRichInput(
  state: EditorState,
  transcript: string
): EditorContent | undefined {
  const transaction = insertTranscript(state, state.selection, transcript)
  return transaction && serializeEditorDocument(transaction.doc)
}

/** Puts the text in with a space on each side that has none. Without a selection it goes to the end. */
export function insertTranscript(
  state: EditorState,
  selection: Selection = Selection.atEnd(state.doc),
  transcript: string
): Transaction | undefined {
  const text = transcript.trim()
  if (!text) return undefined
  const { from, to, $from, $to } = selection
  const before = $from.parent.textBetween(0, $from.parentOffset, null, LEAF)
  const after = $to.parent.textBetween($to.parentOffset, $to.parent.content.size, null, LEAF)
  const spaced = `${/\S$/.test(before) ? " " : ""}${text}${/^\S/.test(after) ? " " : ""}`
  return state.tr.insertText(spaced, from, to).scrollIntoView()
}

/** Chips are words, too. */
const LEAF = "\uFFFC"
