import { sendWithComments, useChatInput, type ReviewComment } from "../../composer/index.ts"
import { appendKnowledgeFileReviewComment } from "./appendKnowledgeFileReviewComment.ts"

/** Hands comments on a document to the composer beside it. Each tells whether it was taken. */
export function useKnowledgeReviewComments() {
  const composer = useChatInput()
  const add = (comment: ReviewComment): boolean => {
    let isAdded = false
    composer.current?.setReviewComments((comments) => {
      const { added, reviewComments } = appendKnowledgeFileReviewComment(comments, comment)
      isAdded = added
      return reviewComments
    })
    return isAdded
  }
  /** With all that stands in the composer. */
  const send = async (comment: ReviewComment, onStart?: () => void): Promise<boolean> => {
    const input = composer.current
    if (!input) return false
    const { added, reviewComments } = appendKnowledgeFileReviewComment(
      input.getValues().reviewComments,
      comment
    )
    if (!added) return false
    const { status } = await input.validateWithOverride({ reviewComments })
    return status === "valid" && (await sendWithComments(input, () => reviewComments, onStart))
  }
  return { add, send }
}
