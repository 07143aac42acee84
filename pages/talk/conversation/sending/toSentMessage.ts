import type { ChatMessage, SendRequest } from "#shared/records/chat/index.ts"
import { toOskaWorkMessageFiles } from "./messageFiles.ts"
import type { SubmitPayload } from "./SubmitPayload.ts"

type SentMessage = Extract<SendRequest, { mode: "append" }>["message"]

/** A message as the request carries it. Throws when one of its files cannot be sent. */
export function toSentMessage({
  files,
  inputValue: contentChunks,
  ...others
}: SubmitPayload["value"]): SentMessage {
  return { ...others, contentChunks, files: toOskaWorkMessageFiles(files) }
}

/** The editor of a sent message shows its words and files alone: what else went with them goes again. */
export const withSentAlong = (
  message: SentMessage,
  original: Pick<ChatMessage, "quotedContent" | "reviewComments"> | undefined
): SentMessage => ({
  ...message,
  quotedContent: message.quotedContent ?? original?.quotedContent ?? undefined,
  reviewComments: message.reviewComments?.length
    ? message.reviewComments
    : (original?.reviewComments ?? [])
})
