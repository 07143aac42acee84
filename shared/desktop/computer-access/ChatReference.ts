import { Schema } from "effect"

/** A chat, or the draft of one that has no id yet. */
export const ChatReference = Schema.Union([
  Schema.Struct({ chatId: Schema.String }),
  Schema.Struct({
    draftKey: Schema.String,
    /** The project in which the chat is begun. The service tells it of a chat that there is. */
    projectId: Schema.optionalKey(Schema.String)
  })
])
export type ChatReference = typeof ChatReference.Type

/** Null for a draft. */
export const toChatId = (chat: ChatReference): string | null =>
  "chatId" in chat ? chat.chatId : null

/** For maps that hold chats and drafts. */
export const toChatKey = (chat: ChatReference): string =>
  "chatId" in chat ? `chat:${chat.chatId}` : `draft:${chat.draftKey}`

export const isSameChat = (left: ChatReference, right: ChatReference): boolean =>
  toChatKey(left) === toChatKey(right)
