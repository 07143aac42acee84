import type { EditorState, Transaction } from "prosemirror-state"
import type { FileMarkdownEditor } from "../editor/FileMarkdownEditor.ts"

/** Marks a change that only shows short codes as pictures: the text stays the same. */
export const CUSTOM_EMOJI_HYDRATION_META = "customEmojiHydration"

/** Where somebody writes. A short code around it stays text. */
export interface WrittenRange {
  readonly from: number
  readonly to: number
}

export type CreateHydrationTransaction = (
  state: EditorState,
  writtenRange: WrittenRange | undefined
) => Transaction | null

/** Shows the short codes of known emojis as pictures. Answers whether there was one. */
export function hydrateCustomEmojis(
  editor: Pick<FileMarkdownEditor, "state" | "view" | "isEditable" | "dispatch">,
  createHydrationTransaction: CreateHydrationTransaction | undefined
): boolean {
  if (!editor.view || editor.view.isDestroyed || !createHydrationTransaction) return false
  const { from, to } = editor.state.selection
  const isWritten = editor.isEditable && editor.view.hasFocus()
  const transaction = createHydrationTransaction(editor.state, isWritten ? { from, to } : undefined)
  if (!transaction) return false
  editor.dispatch(
    transaction.setMeta("addToHistory", false).setMeta(CUSTOM_EMOJI_HYDRATION_META, true)
  )
  return true
}
