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
  const anchored = useAnchoredComments(canva, "presentation", isSlideAnchor)
  return (
    anchored && {
      ...anchored,
      async selectRegion(anchor) {
        // The assistant has to see what its writer sees.
        const editor = getPresentationEditor(canva, deck)
        if (await getPresentationAnnotationTarget(canva, editor)) anchored.select(anchor)
        else toast.error(t("deck_not_saved"))
      }
    }
  )
}

const isSlideAnchor = (anchor: ReviewComment["anchor"]): anchor is SlideCommentAnchor =>
  anchor.type === "presentation"
