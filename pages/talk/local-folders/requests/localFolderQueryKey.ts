import { toChatKey, type ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"

/** Of the page's copy of a chat's folders. The next account begins without it. */
export const localFolderQueryKey = (chat: ChatReference) =>
  ["desktop", "localFolders", toChatKey(chat)] as const
