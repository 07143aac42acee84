/*
 * Writes a chat's new date into the cached chat lists and, if it has one, into its cached project.
 * Entries are copied rather than changed in place, so that React Query's observers notice.
 */
import type { ListChat } from "#shared/service/chat.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import type { InfiniteData, QueryClient } from "@tanstack/react-query"
import { procedureUtils } from "../../../query/index.ts"

interface ChatPage {
  readonly items: readonly ListChat[]
}

export interface ChatActivity {
  readonly queryClient: QueryClient
  readonly chatId: string
  readonly projectId: string | null
  readonly updatedAt: Date
}

/** Lets the lists that hold a chat know when it was last written in, without reading them again. */
export function setChatActivityInCache(activity: ChatActivity): void {
  const { queryClient, chatId, projectId, updatedAt } = activity
  // A page without the chat comes back as the same object. The order of the items stays as it was.
  const touch = <Page extends ChatPage>(page: Page): Page =>
    page.items.some(({ id }) => id === chatId)
      ? {
          ...page,
          items: page.items.map((chat) => (chat.id === chatId ? { ...chat, updatedAt } : chat))
        }
      : page
  // The key matches paged and plain lists alike, hence the check for pages. An entry without data
  // stays without.
  queryClient.setQueriesData<ChatPage | InfiniteData<ChatPage>>(
    { queryKey: procedureUtils.chat.last.pathKey() },
    (list) => list && ("pages" in list ? { ...list, pages: list.pages.map(touch) } : touch(list))
  )
  if (projectId === null) return
  queryClient.setQueriesData<ProjectWithChats>(
    { queryKey: procedureUtils.project.byId.queryKey({ id: projectId }) },
    (project) => {
      // The project may not be cached, or may not hold this chat; then it is returned unchanged.
      const chat = project?.chats[chatId]
      return project && chat
        ? { ...project, chats: { ...project.chats, [chatId]: { ...chat, updatedAt } } }
        : project
    }
  )
}
