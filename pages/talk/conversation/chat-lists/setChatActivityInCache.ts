import type { QueryClient } from "@tanstack/react-query"
import {
  changeChatLastItem,
  updateProjectChatCache,
  type ChatLast
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"

export interface ChatActivity {
  readonly queryClient: QueryClient
  readonly chatId: string
  readonly projectId: string | null
  readonly updatedAt: Date
}

/** Lets the lists that hold a chat know when it was last written in, without reading them again. */
export function setChatActivityInCache(activity: ChatActivity): void {
  const { queryClient, chatId, projectId, updatedAt } = activity
  queryClient.setQueriesData<ChatLast>(
    { queryKey: procedureUtils.chat.last.pathKey() },
    (list) => list && changeChatLastItem(list, chatId, { updatedAt })
  )
  updateProjectChatCache(queryClient, projectId, chatId, (chat) => ({ ...chat, updatedAt }))
}
