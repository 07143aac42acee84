import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { SpreadsheetSelection, WorkbookComments } from "../../../editors/workbook/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import { useAnchoredComments } from "./useAnchoredComments.tsx"

/** Comments on a workbook's cells and charts, for the next message. Null where nothing can be asked about it. */
export function useWorkbookComments(canva: CanvasRecord): WorkbookComments | null {
  const anchored = useAnchoredComments(canva, "spreadsheet")
  if (!anchored) return null
  const { state, box } = anchored
  const { activeSelection, openComment } = state
  const comments = state.comments.flatMap(({ id, instruction, anchor }) =>
    isSheetAnchor(anchor) ? [{ id, instruction, anchor }] : []
  )
  const selected = activeSelection && isSheetAnchor(activeSelection) ? activeSelection : null
  return {
    comments,
    open: selected ?? comments.find(({ id }) => id === openComment?.id)?.anchor ?? null,
    box,
    select: (selection) => state.selectCommentSelection(selection),
    openCommentBubble: (commentId) => state.openCommentBubble(commentId),
    closeOpenCommentBubble: () => state.resetCommentUi()
  }
}

/** Those of workbooks are made by their grid alone. */
const isSheetAnchor = (
  anchor: ReviewComment["anchor"]
): anchor is ReviewComment["anchor"] & SpreadsheetSelection => anchor.type === "spreadsheet"
