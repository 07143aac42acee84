import type { CodeMessageData } from "./payload/codeMessagePayload.ts"

/** The words of a message that has nothing else in it. A goal can hold no more. */
export function goalObjectiveFromMessage({
  message,
  files,
  annotations
}: Pick<CodeMessageData, "message" | "files" | "annotations">): string | null {
  if (files.length + annotations.length > 0) return null
  const texts = message.map((run) => (run.type === "text" ? run.content : null))
  return texts.includes(null) ? null : texts.join("").trim() || null
}
