import type { ReactNode } from "react"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"

/** What a comment is about. */
export interface SlideCommentAnchor {
  readonly type: "presentation"
  readonly region: SlideBounds
  readonly selectedElements: readonly { readonly id: string; readonly text: string }[]
  readonly builderSlideId: string
  readonly pptxSlideId: number
  readonly slideNumber: number
}

export interface SlideComment {
  readonly id: string
  readonly instruction: string
  readonly anchor: Pick<SlideCommentAnchor, "builderSlideId" | "region" | "selectedElements">
}

/** Wishes for parts of slides. Whoever shows the editor keeps them and gives them to the assistant. */
export interface DeckComments {
  /** That nobody has sent yet. */
  readonly comments: readonly SlideComment[]
  /** Whose box is open, also that of a new one. */
  readonly open: SlideComment["anchor"] | null
  /** In which it is written. */
  readonly box: ReactNode
  /** Opens a box for a new one, once the assistant can see what is on the slide. */
  readonly selectRegion: (anchor: SlideCommentAnchor) => Promise<void>
  readonly openCommentBubble: (commentId: string) => void
  readonly closeOpenCommentBubble: () => void
}
