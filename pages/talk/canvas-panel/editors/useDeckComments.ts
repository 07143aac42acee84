import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { DeckComments, DeckDraft, SlideCommentAnchor } from "../../../editors/slides/index.ts"
import type { ReviewComment } from "../../composer/index.ts"
import { getPresentationAnnotationTarget } from "../../open-canvas/index.ts"
import { getPresentationEditor } from "../drafts/deckDrafts.ts"
import { useAnchoredComments } from "./useAnchoredComments.tsx"

/** Comments on a deck's slides, for the next message. Null where nothing can be asked about it. */
export function useDeckComments(canva: CanvasRecord, deck: DeckDraft): DeckComments | null {
  const t = useTranslations("Chat.canvas.selection")
  const anchored = useAnchoredComments(canva, "presentation")
  if (!anchored) return null
  const { state, box } = anchored
  const { activeSelection, openComment } = state
  const comments = state.comments.flatMap(({ id, instruction, anchor }) =>
    isSlideAnchor(anchor) ? [{ id, instruction, anchor }] : []
  )
  const selected = activeSelection && isSlideAnchor(activeSelection) ? activeSelection : null
  return {
    comments,
    open: selected ?? comments.find(({ id }) => id === openComment?.id)?.anchor ?? null,
    box,
    async selectRegion(anchor) {
      // The assistant has to see what its writer sees.
      const editor = getPresentationEditor(canva, deck)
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
