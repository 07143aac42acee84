/*
 * Words why a message hasn't gone out, the same way for passing causes and lasting ones.
 */
import type { NotSentReason, PassingCause } from "../outbox/OutboxMessage.ts"
import type { ThreadCopy } from "./useThreadCopy.ts"

/** Why a message waits. */
export const passingCauseCopy = (
  cause: PassingCause,
  botName: string,
  copy: ThreadCopy,
  hasEarlierWaiting = false
): string => notSentCopy(cause, botName, copy, hasEarlierWaiting)

/** Why a message has stayed. */
export function notSentCopy(
  reason: NotSentReason,
  botName: string,
  copy: ThreadCopy,
  hasEarlierWaiting = false
): string {
  const words = copy.notSent(reason, botName)
  // Only while the thread itself is offline or starting does it matter that earlier messages wait
  // too; other reasons concern this message and keep their words.
  const isOfThread = reason === "thread_offline" || reason === "thread_starting"
  return hasEarlierWaiting && isOfThread ? copy.earlierFirst(words) : words
}
