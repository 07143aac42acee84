/*
 * Ties the comments on one version of a document to the list that the composer holds. Reading
 * filters the pending comments by anchor type, document and version, and writing merges into the
 * composer's current list. Submitting merges first and then sends, so the message goes out with
 * the new comments in it.
 */
import { useChatInput, type ReviewComment } from "../../composer/index.ts"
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
  // Without a target the current list comes back unchanged.
  const merge = (
    currentComments: readonly ReviewComment[],
    comments: readonly ReviewComment[]
  ): readonly ReviewComment[] =>
    commentTarget
      ? mergeCanvasCommentsForTarget({ currentComments, comments, commentTarget })
      : currentComments

  const onCommentsSubmit: SubmitComments = async (comments, onSubmitted) => {
    const input = composer.current
    if (!input || !commentTarget) return false
    // Read before the merge, since this is the list that a submission that never starts puts back.
    const before = input.getValues().reviewComments
    input.setReviewComments((current) => merge(current, comments))
    let isStarted = false
    // Once this has been called the earlier list is not restored, even if isSent turns out false.
    const isSent = await input.submitWithOverride({}, () => {
      isStarted = true
      onSubmitted()
    })
    // Its box is still open with it. Later on, what does not get through is back in the composer.
    if (!isStarted) input.setReviewComments(() => before)
    return isSent
  }

  return {
    comments: getCommentsForCanvas({
      anchorType,
      canvaId: commentTarget?.canvaId,
      canvaVersion: commentTarget?.canvaVersion,
      comments: pendingComments ?? []
    }),
    onCommentsChange: (comments: readonly ReviewComment[]): void =>
      composer.current?.setReviewComments((current) => merge(current, comments)),
    onCommentsSubmit
  }
}
