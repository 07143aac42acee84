import { getElementParentMessageMetadata } from "../../../parts/markdown/index.ts"

/** Set by whoever shows something that can be commented on. */
const REVIEW_COMMENT_BOUNDARY_ATTRIBUTE = "data-review-comment-boundary"
const CANVAS_TYPE_ATTRIBUTE = "data-canvas-type"

export interface ReviewCommentTracking {
  readonly surface: "canvas" | "assistant_message"
  readonly canvasType: string | null
  readonly messageId?: string
  readonly messageVersion?: number
  readonly selectionChars: number
}

/** Where a comment was made, for usage events. What was selected stays here. */
export const getReviewCommentTracking = (
  selectionRoot: Element,
  selectedText: string
): ReviewCommentTracking => ({
  surface:
    selectionRoot.getAttribute(REVIEW_COMMENT_BOUNDARY_ATTRIBUTE) === "canvas"
      ? "canvas"
      : "assistant_message",
  canvasType: selectionRoot.getAttribute(CANVAS_TYPE_ATTRIBUTE),
  ...getElementParentMessageMetadata(selectionRoot),
  selectionChars: selectedText.length
})
