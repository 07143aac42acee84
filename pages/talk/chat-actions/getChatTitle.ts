import type { ChatRecord } from "#shared/records/chat/index.ts"

/** What a chat is called. Empty while nobody, and nothing, has found a name for it. */
export const getChatTitle = ({
  userTitle,
  generatedTitle,
  title
}: Pick<ChatRecord, "userTitle" | "generatedTitle" | "title">): string =>
  userTitle || generatedTitle || title
