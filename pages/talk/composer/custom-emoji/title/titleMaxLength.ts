import { type EditorState, Plugin } from "prosemirror-state"
import { getTitleText } from "./titleDocument.ts"

/** Lets a change through that comes from elsewhere, such as a new title of the chat. */
export const BYPASS_TITLE_MAX_LENGTH_META = "bypassTitleMaxLength"

/** Refuses what would make the title too long. One that is too long already can still be shortened. */
export function createTitleMaxLengthPlugin(getMaxLength: () => number | undefined): Plugin {
  return new Plugin({
    filterTransaction(transaction, { doc }) {
      const maxLength = getMaxLength()
      if (!transaction.docChanged || transaction.getMeta(BYPASS_TITLE_MAX_LENGTH_META)) return true
      if (maxLength === undefined) return true
      const length = getTitleText(transaction.doc).length
      return length <= maxLength || length <= getTitleText(doc).length
    }
  })
}

/** As much of the text as there is room for, with that of the selection that it replaces. */
export function fitPastedTitleTextToMaxLength(
  { doc, selection }: EditorState,
  pastedText: string,
  maxLength: number
): string {
  const replaced = getTitleText(doc.cut(selection.from, selection.to)).length
  const room = Math.max(0, maxLength - (getTitleText(doc).length - replaced))
  // Half of a character that takes two places is none.
  return pastedText.slice(0, room).replace(/[\ud800-\udbff]$/, "")
}
