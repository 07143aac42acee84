/*
 * Joins the composer with the comment state of one document version. Reading goes from the shared
 * pending comments through a filter for this version and anchor type. Writing goes back to the
 * composer, where the list for this version is merged into the comments on everything else.
 * Without a target the list is empty and nothing is changed or sent.
 */
import { sendWithComments, useChatInput, type ReviewComment } from "../../composer/index.ts"
import {
  getCommentsForCanvas,
  mergeCanvasCommentsForTarget,
  type CanvasAnchorType,
  type CommentTarget
} from "./canvasComments.ts"
import { useCanvasCommentsState } from "./canvasCommentsContext.tsx"
import type { SubmitComments } from "./useCanvasCommentState.ts"

/** The composer's comments on one version of a document, for `useCanvasCommentState`. */
export function useComposerComments(
  anchorType: CanvasAnchorType,
  commentTarget: CommentTarget | null
) {
  const composer = useChatInput()
  const { pendingComments } = useCanvasCommentsState()
  const merge = (
    currentComments: readonly ReviewComment[],
    comments: readonly ReviewComment[]
  ): readonly ReviewComment[] =>
    commentTarget
      ? mergeCanvasCommentsForTarget({ currentComments, comments, commentTarget })
      : currentComments

  const onCommentsSubmit: SubmitComments = async (comments, onSubmitted) => {
    // The composer is read at the moment of sending. If it is gone, false tells the caller that
    // nothing was taken, and the new comment stays in its box.
    const input = composer.current
    if (!input || !commentTarget) return false
    return sendWithComments(input, (current) => merge(current, comments), onSubmitted)
  }

  return {
    comments: getCommentsForCanvas({
      anchorType,
      canvaId: commentTarget?.canvaId,
      canvaVersion: commentTarget?.canvaVersion,
      comments: pendingComments ?? []
    }),
    // Merges into the list that the composer passes in, not into `pendingComments` from the last
    // render, which may be older.
    onCommentsChange: (comments: readonly ReviewComment[]): void =>
      composer.current?.setReviewComments((current) => merge(current, comments)),
    onCommentsSubmit
  }
}
