import type { ChatMessage, ChatMessagesList } from "./ChatMessage.ts"

/** An answer's parent is the user's message of its own turn, so that one has to come first. */
const rolePriority: Partial<Record<string, number>> = { user: 1, assistant: 2 }

/** What tells a message's place in the conversation. */
export type MessagePlace = Pick<
  ChatMessage,
  "id" | "version" | "status" | "turn" | "role" | "parentId" | "parentVersion"
>

/** The messages that are shown, in the conversation's order: active ones, each following the last. */
export function getMessagesActiveBranch<Message extends MessagePlace>(
  messages: readonly Message[]
): Message[] {
  const sorted = messages
    .filter(({ status }) => status === "active")
    .toSorted((a, b) => a.turn - b.turn || priorityOf(a) - priorityOf(b))
  const branch: Message[] = []
  for (const message of sorted) {
    const last = branch.at(-1)
    if (!last || (message.parentId === last.id && message.parentVersion === last.version)) {
      branch.push(message)
    }
  }
  return branch
}

const priorityOf = ({ role }: MessagePlace): number => rolePriority[role] ?? 0

/** Messages as the query cache holds them: whole, or by pages. */
export type MessagesData =
  | Pick<ChatMessagesList, "items">
  | { readonly pages: readonly Pick<ChatMessagesList, "items">[] }

export function hasRunningAnswer(data: MessagesData): boolean {
  const messages = "pages" in data ? data.pages.flatMap(({ items }) => items) : data.items
  return getMessagesActiveBranch(messages).some(
    ({ role, generationStatus }) => role === "assistant" && generationStatus === "in-progress"
  )
}
