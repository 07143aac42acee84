import { useMemo, type ReactElement } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import {
  useCanvaContext,
  useCanvasCommentState,
  useComposerComments
} from "../../open-canvas/index.ts"

export interface AnchoredComments {
  readonly state: ReturnType<typeof useCanvasCommentState>
  /** Where a comment is written, or the open one changed. */
  readonly box: ReactElement
}

/** Comments at places of a document, for the next message. Null where nothing can be asked about it. */
export function useAnchoredComments(
  { id: canvaId, version: canvaVersion }: CanvasRecord,
  anchorType: "presentation" | "spreadsheet"
): AnchoredComments | null {
  const t = useTranslations("Chat.canvas.selection")
  const { areActionsDisabled } = useCanvaContext()
  const target = useMemo(() => ({ canvaId, canvaVersion }), [canvaId, canvaVersion])
  const state = useCanvasCommentState({
    anchorType,
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments(anchorType, target)
  })
  if (areActionsDisabled || canvaVersion === 0) return null
  const { openComment } = state
  const send = async (instruction: string): Promise<void> => {
    if (!(await state.submitNewComment(instruction))) toast.error(t("comment_not_sent"))
  }
  const box = openComment ? (
    <SimplifiedAnnotationDraftForm
      key={openComment.id}
      initialComment={openComment.instruction}
      onSubmit={(changed) => {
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
  )
  return { state, box }
}
