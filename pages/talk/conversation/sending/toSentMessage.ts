import type { SendRequest } from "#shared/records/chat/index.ts"
import { toOskaWorkMessageFiles } from "./messageFiles.ts"
import type { SubmitPayload } from "./SubmitPayload.ts"

/** A message as the request carries it. Throws when one of its files cannot be sent. */
export function toSentMessage({
  files,
  inputValue: contentChunks,
  ...others
}: SubmitPayload["value"]): Extract<SendRequest, { mode: "append" }>["message"] {
  return { ...others, contentChunks, files: toOskaWorkMessageFiles(files) }
}
