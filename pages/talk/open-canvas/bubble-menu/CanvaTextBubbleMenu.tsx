/*
 * Adds a comment button, a quote button and the assistant's actions to the formatting menu of a
 * markdown editor. They all work on the editor's current selection, which is read at the press and
 * collapsed afterwards. For a comment, the selected text is stored together with the text around
 * it.
 */
import { Selection } from "prosemirror-state"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  computeSelection,
  FileMarkdownBubbleMenu,
  type FileMarkdownBubbleMenuProps
} from "../../../editors/markdown-editor/index.ts"
import { createReviewCommentSelection } from "../../passages/index.ts"
import { PassageActions } from "../actions/PassageActions.tsx"
import type { CanvasCommentState } from "../comments/useCanvasCommentState.ts"
import { QuoteSelectionButton } from "./CanvaBubbleMenu.tsx"
import { CommentSelectionButton } from "./CommentSelectionButton.tsx"

export interface CanvaTextBubbleMenuProps extends FileMarkdownBubbleMenuProps {
  readonly canva: CanvasRecord
  readonly comments: CanvasCommentState<"text">
}

/** The menu of a text: formats, and what the assistant can be asked. For the editor's `renderBubbleMenu`. */
export function CanvaTextBubbleMenu({ canva, comments, ...menu }: CanvaTextBubbleMenuProps) {
  const { editor } = menu
  const resetSelection = () => {
    const { selection, tr } = editor.state
    // Leaves a cursor at the end of what was selected: with "late" selected, it stands right
    // behind the "e". The -1 looks backwards first if no cursor fits there.
    editor.dispatch(tr.setSelection(Selection.near(selection.$to, -1)))
  }
  const selection = {
    canva,
    // Computed at the call, so it follows selections made after this render.
    readPlainContent: () => computeSelection(editor).plainText,
    onResetSelection: resetSelection
  }
  return (
    <FileMarkdownBubbleMenu {...menu}>
      {comments.canCommentSelection && (
        <CommentSelectionButton
          comments={comments}
          readAnchor={() => readTextAnchor(editor)}
          onDone={() => {
            resetSelection()
            // The comment box has held the focus, so it has to be given back to the text.
            editor.focus()
          }}
        />
      )}
      <QuoteSelectionButton isIconOnly {...selection} />
      <PassageActions {...selection} />
    </FileMarkdownBubbleMenu>
  )
}

/** Null where only blanks are selected. */
function readTextAnchor({ state }: FileMarkdownBubbleMenuProps["editor"]) {
  const { doc, selection } = state
  // Blocks are parted by an empty line, so a heading and the paragraph after it don't run
  // together.
  const read = (from: number, to: number) => doc.textBetween(from, to, "\n\n")
  const passage = createReviewCommentSelection({
    selectedText: read(selection.from, selection.to),
    textBefore: read(0, selection.from),
    textAfter: read(selection.to, doc.content.size)
  })
  return passage && { type: "text" as const, ...passage }
}
