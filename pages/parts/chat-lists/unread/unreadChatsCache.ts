import type { QueryClient } from "@tanstack/react-query"
import type { ProductType } from "#shared/records/chat/kinds.ts"
import type { UnreadChat } from "#shared/service/notifications.ts"
import { procedureUtils } from "../../../service/query/index.ts"

const queryKey = procedureUtils.notifications.unreadChats.queryKey()

export interface UnreadChatRecord {
  readonly chatId: string
  /** Absent when the caller cannot tell; null for none. */
  readonly projectId?: string | null | undefined
  readonly productType?: ProductType | null | undefined
}

/** Puts the chat first in the page's copy of the service's list. */
export function upsertUnreadChatInCache(queryClient: QueryClient, record: UnreadChatRecord): void {
  const { chatId, projectId, productType } = record
  queryClient.setQueryData<UnreadChat[]>(queryKey, (chats = []) => {
    const previous = chats.find((chat) => chat.chatId === chatId)
    const chat: UnreadChat = {
      chatId,
      projectId: projectId === undefined ? (previous?.projectId ?? null) : projectId,
      productType: productType ?? previous?.productType ?? null
    }
    return [chat, ...chats.filter((other) => other !== previous)]
  })
}

export function removeUnreadChatFromCache(queryClient: QueryClient, chatId: string): void {
  queryClient.setQueryData<UnreadChat[]>(queryKey, (chats) =>
    chats?.filter((chat) => chat.chatId !== chatId)
  )
}

/** Lets the service tell again what is unread in these projects. */
export function invalidateUnreadProjects(
  queryClient: QueryClient,
  projectIds: Iterable<string>
): void {
  for (const id of projectIds) {
    void queryClient.invalidateQueries({ queryKey: procedureUtils.project.byId.queryKey({ id }) })
  }
}
