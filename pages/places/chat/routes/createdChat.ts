/** Rides on the move to a chat that this page has just made, and so already holds. */
export const createdChatHistoryState = (chatId: string) => ({ createdChatId: chatId })

export function readCreatedChatId(state: unknown): string | undefined {
  const { createdChatId } = (state ?? {}) as { readonly createdChatId?: unknown }
  return typeof createdChatId === "string" ? createdChatId : undefined
}
