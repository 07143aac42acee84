import type { ChatMessage, ChatMessagesList, MessageKey } from "#shared/records/chat/index.ts"

/** Fields to put over a message, or what makes the new message of it. */
export type MessageChange = Partial<ChatMessage> | ((message: ChatMessage) => ChatMessage)

/** The messages with one version changed. Nothing is said of the whole chat. */
export function updateMessage(
  list: ChatMessagesList,
  { id, version }: MessageKey,
  change: MessageChange
): ChatMessagesList {
  return {
    items: list.items.map((message) => {
      if (message.id !== id || message.version !== version) return message
      return typeof change === "function" ? change(message) : { ...message, ...change }
    })
  }
}
