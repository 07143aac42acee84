/*
 * Joins the comments on one version of a canvas with the form they are written in, for editors
 * that place comments in a document. The caller's type guard sorts both the listed comments and
 * the current selection, so an editor gets back only places it knows. With a comment open, the
 * form starts from its instruction and changes it; without one it starts empty, and its text can
 * be added or sent at once.
 */
import { useMemo, type ReactElement } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { type ReviewComment, SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import {
  type CanvasAnchors,
  useCanvaContext,
  useCanvasCommentState,
  useComposerComments
} from "../../open-canvas/index.ts"

type DocumentAnchor = CanvasAnchors["presentation" | "spreadsheet"]

export interface AnchoredComments<Anchor> {
  readonly comments: readonly (Pick<ReviewComment, "id" | "instruction"> & {
    readonly anchor: Anchor
  })[]
  /** What a comment is written about. */
  readonly open: Anchor | null
  /** Where a comment is written, or the open one changed. */
  readonly box: ReactElement
  readonly select: (anchor: Anchor) => void
  readonly openCommentBubble: (commentId: string) => void
  readonly closeOpenCommentBubble: () => void
}

/**
 * Comments at places of a document, for the next message. Null where nothing can be asked about it. Only the editor of
 * its type makes such places, and knows them again.
 */
export function useAnchoredComments<Anchor extends DocumentAnchor>(
  { id: canvaId, version: canvaVersion }: CanvasRecord,
  anchorType: DocumentAnchor["type"],
  isOwnAnchor: (anchor: ReviewComment["anchor"]) => anchor is Anchor
): AnchoredComments<Anchor> | null {
  const t = useTranslations("Chat.canvas.selection")
  const { areActionsDisabled } = useCanvaContext()
  // Made anew only for another id or version, not for each new record object.
  const target = useMemo(() => ({ canvaId, canvaVersion }), [canvaId, canvaVersion])
  const state = useCanvasCommentState({
    anchorType,
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments(anchorType, target)
  })
  // Stands below all the hooks, so their order stays the same when the result turns to null and
  // back.
  if (areActionsDisabled || canvaVersion === 0) return null
  const { openComment } = state
  const send = async (instruction: string): Promise<void> => {
    if (!(await state.submitNewComment(instruction))) toast.error(t("comment_not_sent"))
  }
  // The key gives each opened comment a form of its own; without it, React would keep the form,
  // and what was typed in it, when another comment is opened.
  const box = openComment ? (
    <SimplifiedAnnotationDraftForm
      key={openComment.id}
      initialComment={openComment.instruction}
      onSubmit={(changed) => {
        // The change goes first, while the comment it is meant for is still the open one.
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
  const { activeSelection } = state
  // A selection of another kind counts as none, and the open comment can then give the place.
  const selected = activeSelection && isOwnAnchor(activeSelection) ? activeSelection : null
  const comments = state.comments.flatMap(({ id, instruction, anchor }) =>
    isOwnAnchor(anchor) ? [{ id, instruction, anchor }] : []
  )
  // The selection goes before the open comment: with a comment open at A1 and B2 selected, the
  // place is B2. With neither, it is null.
  return {
    comments,
    open: selected ?? comments.find(({ id }) => id === openComment?.id)?.anchor ?? null,
    box,
    select: (anchor) => state.selectCommentSelection(anchor),
    openCommentBubble: (commentId) => state.openCommentBubble(commentId),
    closeOpenCommentBubble: () => state.resetCommentUi()
  }
}
