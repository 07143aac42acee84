import type { ReviewComment } from "../input-data/ReviewComment.ts"
import type { ChatInputHandle } from "./ChatInputHandle.ts"

/**
 * Sends all that stands in the composer, with these comments among it: each goes out once. What does not get
 * through is back in the composer, but while the message can't even begin it has its old comments.
 */
export async function sendWithComments(
  input: ChatInputHandle,
  update: (comments: readonly ReviewComment[]) => readonly ReviewComment[],
  onStart?: () => void
): Promise<boolean> {
  const before = input.getValues().reviewComments
  input.setReviewComments(update)
  let isStarted = false
  const isSent = await input.submitWithOverride({}, () => {
    isStarted = true
    onStart?.()
  })
  if (!isStarted) input.setReviewComments(() => before)
  return isSent
}
