import type { ChatMessage, ChatMessagesList } from "#shared/records/chat/index.ts"

/** Adds a version, which is then the one that is shown of its message. */
export function addActiveMessage(list: ChatMessagesList, added: ChatMessage): ChatMessagesList {
  const others = list.items.map((message) =>
    message.id === added.id
      ? {
          ...message,
          status: "inactive" as const,
          versionCount: message.versionCount + 1,
          nextVersion: message.nextVersion ?? added.version
        }
      : message
  )
  return { ...list, items: [...others, added] }
}
