import type { EditorState, Plugin, Transaction } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import type { EditorContent, SlashNodeAttrs } from "../content/EditorContent.ts"

/** What the composer around the editor may ask of it. */
export interface RichTextEditorHandle {
  /**
   * What stands in the editor now. Writing it out costs with long texts, so ask when the value is
   * needed, not on every key. The same document gives the same object.
   */
  getContent(): EditorContent
  /** Replaces everything and puts the cursor at the end. Undo brings the former text back. */
  setContent(content: EditorContent): void
  /** Cheap: the text without formatting, chips by their labels. */
  getPlainText(): string
  focus(place?: "start" | "end"): void
  hasFocus(): boolean
  /** The cursor, without a selection, stands before or after everything. */
  isCursorAt(edge: "start" | "end"): boolean

  /** As if the user typed it at the end: what opens a menu by key opens it by this too. */
  typeText(text: string): void
  /** The places are positions of the document, as triggers report them. */
  replaceRangeWithChip(from: number, to: number, attrs: SlashNodeAttrs): void
  /** In place of the selection. */
  insertSlashNodeAtCursor(attrs: SlashNodeAttrs): void
  /** Does nothing for a position outside the document. */
  insertTextAt(text: string, position: number, callbackAction?: () => void): void
  /** Puts a dictated text where the cursor last was, with the spaces it needs. */
  insertTranscriptInRichInput(options: { readonly transcript: string }): void

  /** For what stands in the text and changes by itself. */
  readonly state: EditorState
  /** Null while no page shows the text. */
  readonly view: EditorView | null
  dispatch(transaction: Transaction): void
  /** Gives the function that takes it out. */
  addPlugin(plugin: Plugin): () => void
}
