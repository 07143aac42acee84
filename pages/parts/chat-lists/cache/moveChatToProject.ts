import type { QueryClient } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import {
  changeChatLastItem,
  prependChatLastItem,
  removeChatLastItem,
  type ChatLast
} from "./chatLast.ts"
import { toListChat, toProjectChat } from "./convertChat.ts"
import {
  findListChat,
  findProjectChat,
  findProjectListChat,
  isCachedScheduledTaskChat,
  needsChatOriginLookup
} from "./findChat.ts"
import { getQueryInput, matchesFilters, matchesListFilters } from "./listFilters.ts"
import { editQueries, type QueriesSnapshot } from "./queriesSnapshot.ts"

const lists = procedureUtils.chat.last.pathKey()
const projects = procedureUtils.project.byId.pathKey()

/** Shows a chat in another project than before, or with null among the chats that are in none. */
export function moveChatToProject(
  queryClient: QueryClient,
  chatId: string,
  projectId: string | null
): QueriesSnapshot {
  const listed = findListChat(queryClient, lists, chatId)
  const inProject = findProjectChat(queryClient, projects, chatId)
  const found = listed ?? findProjectListChat(queryClient, projects, chatId)
  if (!found) return []
  const chat = inProject?.chat ?? toProjectChat(found.chat, found.filters)
  const productType = inProject?.productType ?? found.filters.productType ?? ""
  const isScheduledTaskChat =
    isCachedScheduledTaskChat(queryClient, chatId) || needsChatOriginLookup(queryClient, chatId)
  return [
    ...editQueries<ChatLast>(queryClient, lists, (list, queryKey) => {
      const filters = getQueryInput(queryKey)
      if (projectId !== null && filters.includeProjectChats === false) {
        return removeChatLastItem(list, chatId)
      }
      const moved = changeChatLastItem(list, chatId, { projectId })
      return matchesListFilters(chat, filters, { productType, isScheduledTaskChat })
        ? prependChatLastItem(moved, { ...toListChat(chat), projectId })
        : moved
    }),
    ...editQueries<ProjectWithChats>(queryClient, projects, (project, queryKey) => {
      const { [chatId]: before, ...chats } = project.chats
      if (project.id !== projectId) return before ? { ...project, chats } : project
      const { chatPermission = "write", ...filters } = getQueryInput(queryKey)
      return matchesFilters(chat, { ...filters, chatPermission })
        ? { ...project, chats: { ...project.chats, [chatId]: chat } }
        : project
    }),
    ...editQueries<ChatRecord>(
      queryClient,
      procedureUtils.chat.byId.queryKey({ id: chatId }),
      (record) => ({ ...record, projectId })
    )
  ]
}
