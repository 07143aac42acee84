import { Selection, type EditorState, type Transaction } from "prosemirror-state"
import { needsSpaceBetween } from "#shared/helpers/values/needsSpaceBetween.ts"
import type { EditorContent } from "../../content/EditorContent.ts"
import { serializeEditorDocument } from "../../content/serializeEditorDocument.ts"

/** Where a dictated text stands, without the spaces around it. */
export interface TranscriptPlace {
  readonly from: number
  readonly to: number
}

/** Under this name a transaction tells the place of the text that it has put in. */
export const TRANSCRIPT_PLACE = "transcript-place"

/**
 * What follows under the same mark is undone in one step. The history knows the name from input methods, whose letters
 * change until they are chosen.
 */
export const UNDO_STEP = "composition"

/** The content with a dictated text in place of the selection. Undefined when nothing was said. */
export function insertTextIntoRichInput(
  state: EditorState,
  transcript: string
): EditorContent | undefined {
  const transaction = insertTranscript(state, state.selection, transcript)
  return transaction && serializeEditorDocument(transaction.doc)
}

/** Puts the text in with a space on each side that needs one. Without a selection it goes to the end. */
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
  const spaceBefore = needsSpaceBetween(before, text) ? " " : ""
  const spaced = `${spaceBefore}${text}${needsSpaceBetween(text, after) ? " " : ""}`
  const start = from + spaceBefore.length
  const place: TranscriptPlace = { from: start, to: start + text.length }
  return state.tr
    .insertText(spaced, from, to)
    .setMeta(TRANSCRIPT_PLACE, place)
    .setMeta(UNDO_STEP, place)
    .scrollIntoView()
}

/** Chips are words, too. */
const LEAF = "\uFFFC"
