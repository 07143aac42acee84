/*
 * Replaces short codes in an open document by emoji nodes. A function bound to a catalog builds
 * the transaction, and the result is dispatched outside the undo history, with a meta mark that
 * tells it from typing.
 */
import type { EditorState, Transaction } from "prosemirror-state"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import {
  createCustomEmojiHydrationTransaction,
  CUSTOM_EMOJI_HYDRATION_META,
  hydrateCustomEmojiNodes
} from "../../rich-text/index.ts"
import type { FileMarkdownEditor } from "../editor/FileMarkdownEditor.ts"

/** Where somebody writes. A short code around it stays text. */
export interface WrittenRange {
  readonly from: number
  readonly to: number
}

export type CreateHydrationTransaction = (
  state: EditorState,
  writtenRange: WrittenRange | undefined
) => Transaction | null

/** For the emojis of a workspace. */
export const hydrationOf =
  (catalog: CustomEmojiCatalog): CreateHydrationTransaction =>
  (state, writtenRange) =>
    createCustomEmojiHydrationTransaction(
      state,
      hydrateCustomEmojiNodes(state.doc, catalog, { skipSelectionRange: writtenRange })
    )

/** Shows the short codes of known emojis as pictures. Answers whether there was one. */
export function hydrateCustomEmojis(
  editor: Pick<FileMarkdownEditor, "state" | "view" | "isEditable" | "dispatch">,
  createHydrationTransaction: CreateHydrationTransaction | undefined
): boolean {
  const { view } = editor
  // Changing the document during a composition could break what the input method is writing, so
  // the call gives up and answers false.
  if (!view || view.isDestroyed || view.composing || !createHydrationTransaction) return false
  const { from, to } = editor.state.selection
  // A selection in an editor without focus, or in one that can't be edited, isn't writing, so no
  // range is held back.
  const isWritten = editor.isEditable && view.hasFocus()
  const transaction = createHydrationTransaction(editor.state, isWritten ? { from, to } : undefined)
  if (!transaction) return false
  editor.dispatch(
    transaction.setMeta("addToHistory", false).setMeta(CUSTOM_EMOJI_HYDRATION_META, true)
  )
  return true
}
