import type { CallToolResult } from "@modelcontextprotocol/client"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { ToolAnswer } from "./tasks/FolderTask.ts"

/** A command that failed is a failure, too. */
export function toToolAnswer({
  isError = false,
  content,
  structuredContent
}: CallToolResult): ToolAnswer {
  const record = (structuredContent ?? {}) as ToolAnswer["record"]
  if (isError) {
    const text = content.map((part) => (part.type === "text" ? part.text : "")).join("\n")
    return { isError, text, record: {} }
  }
  const { exitCode = 0, stderr } = record
  return exitCode === 0
    ? { isError, text: JSON.stringify(record), record }
    : { isError: true, text: String(stderr), record: {} }
}

/** What the computer has answered to an answer's calls so far, and the call that it has not answered. */
export function readCalls({ contentChunks }: Pick<ChatMessage, "contentChunks">): {
  readonly answers: readonly ToolAnswer[]
  readonly openCallId: string | undefined
} {
  const calls = contentChunks?.filter((chunk) => chunk.type === "tool_call") ?? []
  return {
    answers: calls
      .filter(({ isDone }) => isDone)
      .map(({ success, publicResult }) => {
        // One that was stopped, or that the chat's service itself has ended, has none.
        const parts = (publicResult ?? []) as readonly { readonly text?: string }[]
        const text = parts[0]?.text ?? ""
        const isError = !success || text === ""
        return { isError, text, record: isError ? {} : (JSON.parse(text) as ToolAnswer["record"]) }
      }),
    openCallId: calls.find(({ isDone }) => !isDone)?.id
  }
}
