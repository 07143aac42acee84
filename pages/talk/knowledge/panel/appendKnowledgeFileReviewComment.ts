import type { ReviewComment } from "../../composer/index.ts"

/** Adds a comment, unless the same wish for the same passage is there already. */
export function appendKnowledgeFileReviewComment(
  reviewComments: readonly ReviewComment[],
  comment: ReviewComment
): { readonly added: boolean; readonly reviewComments: readonly ReviewComment[] } {
  const isKnown = reviewComments.some((known) => wishOf(known) === wishOf(comment))
  if (isKnown || comment.instruction.trim() === "") return { added: false, reviewComments }
  return { added: true, reviewComments: [...reviewComments, comment] }
}

const wishOf = ({ instruction, source, anchor }: ReviewComment): string =>
  JSON.stringify([instruction.trim(), source, anchor])
