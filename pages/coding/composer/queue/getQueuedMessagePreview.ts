/*
 * Picks the first text of a message that is not empty on one line: its own words, then the
 * comments of its annotations, then the passages they refer to, and last a fallback phrase.
 */
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { UserContentInput } from "#shared/service/code/content.ts"
import { getTextFromContentChunks } from "../../session-records/index.ts"
import { isMessageFileChunk } from "../../session/index.ts"

/** A waiting message on one line. */
export function getQueuedMessagePreview(
  content: readonly UserContentInput[],
  fallbacks: { readonly attachmentOnly: string; readonly linkedContentOnly: string }
): string {
  const remarks = content.filter((part) => part.type === "annotation")
  const texts = [
    getTextFromContentChunks(content),
    ...remarks.map(({ comment }) => comment),
    ...remarks.map(({ target }) => target?.anchor.selectedText ?? "")
  ]
  const { attachmentOnly, linkedContentOnly } = fallbacks
  // Matters only when no text was found. Content without such a file, even an empty list, gets the
  // phrase for linked content.
  const hasFile = content.some((part) => isMessageFileChunk(part) && part.type === "resource_id")
  return (
    texts.map(toOneLine).find((text) => text !== "") ??
    (hasFile ? attachmentOnly : linkedContentOnly)
  )
}
