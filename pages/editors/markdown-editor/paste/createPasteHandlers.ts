/*
 * Builds the ProseMirror plugin that stands between the clipboard and the document. Copying writes
 * the selection out as markdown. On pasting, the HTML and the slice made of it are adapted first,
 * then handlePaste looks at the plain text and may insert its own reading of that instead.
 * Wherever it answers false, ProseMirror goes on with the slice.
 */
import { Fragment, Slice } from "prosemirror-model"
import { Plugin, TextSelection } from "prosemirror-state"
import type { EditorView } from "prosemirror-view"
import { readMarkdown } from "../document/readMarkdown.ts"
import { writeMarkdown } from "../document/writeMarkdown.ts"
import { serializeRange } from "../selection/computeSelection.ts"
import { getAutoformattedMarkdownPasteText } from "./getAutoformattedMarkdownPasteText.ts"
import { shrinkPictures, type PastedInto } from "./shrinkPictures.ts"
import { writeOfficeLists } from "./writeOfficeLists.ts"

export interface PasteOptions {
  readonly editor: PastedInto
  readonly isReady: () => boolean
  readonly isFormatting: () => boolean
  readonly onError: (message: string, error: unknown) => void
}

/** Pasted markdown and code become what they mean; what is copied is markdown for who takes only text. */
export function createPasteHandlers({
  editor,
  isReady,
  isFormatting,
  onError
}: PasteOptions): Plugin {
  return new Plugin({
    props: {
      clipboardTextSerializer(slice, { state: { doc, selection, schema } }) {
        const { from, to } = selection
        if (selection instanceof TextSelection) return serializeRange(doc, from, to)
        // Chosen cells come without their table.
        const isRows = slice.content.firstChild?.type.name === "table_row"
        const blocks = isRows ? [schema.nodes.table!.create(null, slice.content)] : slice.content
        return writeMarkdown(Fragment.from(blocks).content)
      },
      transformPastedHTML: writeOfficeLists,
      transformPasted(slice) {
        // Returns before any picture is smaller. The large ones go in first, and their addresses
        // are exchanged in the document later.
        shrinkPictures(slice.content, editor)
        return slice
      },
      handlePaste(view, event) {
        const { $from, $to } = view.state.selection
        // Both ends count: a selection that only starts or ends in code also takes the text
        // literally.
        const isInCode = [$from, $to].some(({ parent }) => parent.type.spec.code)
        if (!isFormatting() || !view.editable || !isReady() || isInCode) return false
        const text = getAutoformattedMarkdownPasteText(event.clipboardData)
        if (text === null) return false
        try {
          return insertMarkdown(view, text, editor)
        } catch (error) {
          onError("Failed to autoformat pasted markdown", error)
          // The error is reported, and the ordinary paste still brings the text in.
          return false
        }
      }
    }
  })
}

/** Answers whether anything was inserted. */
function insertMarkdown(view: EditorView, text: string, editor: PastedInto): boolean {
  const { content } = readMarkdown(text).doc
  // This content is parsed here and has not passed through transformPasted, so its pictures need
  // their own call.
  shrinkPictures(content, editor)
  // Text goes on where the cursor is, all else stands by itself.
  const isText = content.content.every(({ type }) => type.name === "paragraph")
  // Open by one level, the outer paragraphs merge with those around the cursor: **b** pasted
  // between a and c stays in one paragraph. At 0 a heading or list keeps its own block.
  const slice = new Slice(content, isText ? 1 : 0, isText ? 1 : 0)
  const transaction = view.state.tr.replaceSelection(slice).scrollIntoView()
  if (!transaction.docChanged) return false
  // ProseMirror marks its own pastes with these two, so other plugins can treat this one alike.
  view.dispatch(transaction.setMeta("paste", true).setMeta("uiEvent", "paste"))
  return true
}
