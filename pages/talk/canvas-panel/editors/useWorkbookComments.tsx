/*
 * Gives the workbook editor the comments on one version of a workbook, the form they are written
 * in, and the calls to select a place or to open and close a comment. Comments and selection both
 * pass the same check for spreadsheet anchors before they are handed over. The form depends on
 * whether a comment is open: it then changes that one, and otherwise writes a new one.
 */
import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SpreadsheetSelection, WorkbookComments } from "../../../editors/workbook/index.ts"
import { type ReviewComment, SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import {
  useCanvaContext,
  useCanvasCommentState,
  useComposerComments
} from "../../open-canvas/index.ts"

/** Comments on a workbook's cells and charts, for the next message. Null where nothing can be asked about it. */
export function useWorkbookComments(canva: CanvasRecord): WorkbookComments | null {
  const t = useTranslations("Chat.canvas.selection")
  const { areActionsDisabled } = useCanvaContext()
  const { id: canvaId, version: canvaVersion } = canva
  // The target stays the same object until the id or version changes, so a new record object alone
  // does not replace it.
  const target = useMemo(() => ({ canvaId, canvaVersion }), [canvaId, canvaVersion])
  const state = useCanvasCommentState({
    anchorType: "spreadsheet",
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments("spreadsheet", target)
  })
  // All hooks are above this line, since a return between them would change their order from one
  // render to the next.
  if (areActionsDisabled || canvaVersion === 0) return null
  const { activeSelection, openComment } = state
  // A submit that gives false is told with a message; the form's own call does not wait for the
  // result.
  const send = async (instruction: string): Promise<void> => {
    if (!(await state.submitNewComment(instruction))) toast.error(t("comment_not_sent"))
  }
  const comments = state.comments.flatMap(({ id, instruction, anchor }) =>
    isSheetAnchor(anchor) ? [{ id, instruction, anchor }] : []
  )
  // An anchor of another kind is treated as no selection, so the place falls back to that of the
  // open comment, or to null.
  const selected = activeSelection && isSheetAnchor(activeSelection) ? activeSelection : null
  return {
    comments,
    open: selected ?? comments.find(({ id }) => id === openComment?.id)?.anchor ?? null,
    box: openComment ? (
      <SimplifiedAnnotationDraftForm
        key={openComment.id}
        initialComment={openComment.instruction}
        onSubmit={(changed) => {
          // Comes before the closing, while there is still an open comment to change.
          state.changeOpenComment(changed)
          state.closeOpenCommentBubble()
        }}
        onCancel={state.closeOpenCommentBubble}
      />
    ) : (
      <SimplifiedAnnotationDraftForm
        onSubmit={(instruction) => state.addNewComment(instruction)}
        onSend={(instruction) => void send(instruction)}
        onCancel={() => state.resetCommentUi()}
      />
    ),
    select: (selection) => state.selectCommentSelection(selection),
    openCommentBubble: (commentId) => state.openCommentBubble(commentId),
    closeOpenCommentBubble: () => state.resetCommentUi()
  }
}

/** Those of workbooks are made by their grid alone. */
const isSheetAnchor = (
  anchor: ReviewComment["anchor"]
): anchor is ReviewComment["anchor"] & SpreadsheetSelection => anchor.type === "spreadsheet"
