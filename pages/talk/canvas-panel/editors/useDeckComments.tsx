/*
 * Gives the slide editor the comments on one version of a deck, the form they are written in, and
 * the calls that open and close them. Selecting a region takes a longer way than the other calls:
 * the deck's editor is asked for an annotation target first, and only when there is one does the
 * region become the selection.
 */
import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { DeckComments, DeckDraft, SlideCommentAnchor } from "../../../editors/slides/index.ts"
import { type ReviewComment, SimplifiedAnnotationDraftForm } from "../../composer/index.ts"
import {
  getPresentationAnnotationTarget,
  useCanvaContext,
  useCanvasCommentState,
  useComposerComments
} from "../../open-canvas/index.ts"
import { getPresentationEditor } from "../drafts/deckDrafts.ts"

/** Comments on a deck's slides, for the next message. Null where nothing can be asked about it. */
export function useDeckComments(canva: CanvasRecord, deck: DeckDraft): DeckComments | null {
  const t = useTranslations("Chat.canvas.selection")
  const { areActionsDisabled } = useCanvaContext()
  const { id: canvaId, version: canvaVersion } = canva
  // Keeps the same target while the id and version stay the same, even if the record object is
  // another.
  const target = useMemo(() => ({ canvaId, canvaVersion }), [canvaId, canvaVersion])
  const state = useCanvasCommentState({
    anchorType: "presentation",
    commentTarget: target,
    canCommentSelection: true,
    ...useComposerComments("presentation", target)
  })
  // Must come after the hooks above, which React expects in the same order at each render.
  if (areActionsDisabled || canvaVersion === 0) return null
  const { activeSelection, openComment } = state
  const send = async (instruction: string): Promise<void> => {
    if (!(await state.submitNewComment(instruction))) toast.error(t("comment_not_sent"))
  }
  // Filters and narrows the type in one step: a comment with another kind of anchor adds an empty
  // list, and so drops out.
  const comments = state.comments.flatMap(({ id, instruction, anchor }) =>
    isSlideAnchor(anchor) ? [{ id, instruction, anchor }] : []
  )
  return {
    comments,
    open: activeSelection ?? comments.find(({ id }) => id === openComment?.id)?.anchor ?? null,
    box: openComment ? (
      <SimplifiedAnnotationDraftForm
        key={openComment.id}
        initialComment={openComment.instruction}
        onSubmit={(changed) => {
          // Changed before it is closed, as the change is for the comment that is open.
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
    async selectRegion(anchor) {
      // The assistant has to see what its writer sees.
      const editor = getPresentationEditor(canva, deck)
      // Waits for the target before anything is selected. Without one, the selection stays as it
      // was and a message says so.
      if (await getPresentationAnnotationTarget(canva, editor)) state.selectCommentSelection(anchor)
      else toast.error(t("deck_not_saved"))
    },
    openCommentBubble: (commentId) => state.openCommentBubble(commentId),
    closeOpenCommentBubble: () => state.resetCommentUi()
  }
}

/** Those of presentations are made by their editor alone. */
const isSlideAnchor = (anchor: ReviewComment["anchor"]): anchor is SlideCommentAnchor =>
  anchor.type === "presentation"
