import type { ChatRecord } from "#shared/records/chat/index.ts"
import { chatRecordSchema } from "#shared/records/chat/schemas.ts"

/** A chat as the service keeps it. Its messages are a `Conversation`. */
export interface StoredChat extends Omit<ChatRecord, "title" | "generatedTitle" | "pinned"> {
  readonly workspaceId: string
  /** What the service calls the chat, once it has thought about it. */
  readonly foundTitle: { readonly text: string; readonly at: number }
  /** When the newest answer is complete, and when the user saw one last. */
  readonly answeredAt: number
  readonly seenAt: number
  /** Among the pinned chats, from the top. */
  readonly pinnedPlace: number | null
}

/** What the service says of the chat at that moment. */
export function toRecord(chat: StoredChat, now: number): ChatRecord {
  const generatedTitle = chat.foundTitle.at <= now ? chat.foundTitle.text : null
  return chatRecordSchema.parse({
    ...chat,
    title: chat.userTitle ?? generatedTitle ?? "",
    generatedTitle,
    pinned: chat.pinnedPlace !== null
  })
}

export const isUnread = ({ answeredAt, seenAt }: StoredChat, now: number): boolean =>
  answeredAt > seenAt && answeredAt <= now
