/*
 * Applies the creation, renaming and removal of one chat to the cached queries. Each edit goes
 * over the chat lists by their common key prefix, and renaming and removal also go over the cached
 * projects, which hold their chats by id. An edit that does not concern a list or project gives
 * back the same object.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import { VISIBILITIES } from "#shared/records/chat/kinds.ts"
import type { ListChat } from "#shared/service/chat.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { chatAppStore } from "../chatAppStore.ts"
import { reportCreatedChat } from "../createdChats.ts"
import {
  changeChatLastItem,
  prependChatLastItem,
  removeChatLastItem,
  type ChatLast
} from "./chatLast.ts"
import { toListChat } from "./convertChat.ts"
import { fitsList, getQueryInput } from "./listFilters.ts"
import { editQueries, type QueriesSnapshot } from "./queriesSnapshot.ts"

// What has happened to one chat is told to the lists: reading them all again would take as long as the
// user has chats.

const lists = procedureUtils.chat.last.pathKey()
const projects = procedureUtils.project.byId.pathKey()

/** Shows a chat that the service has just made here. */
export function addCreatedChatToLists(queryClient: QueryClient, chat: ChatRecord): void {
  const { visibility: chatVisibility, permission: chatPermission, productType, projectId } = chat
  const found = { chat, filters: { chatVisibility, chatPermission, productType } }
  const isOfTask = chat.createdFromScheduledTaskId !== null
  // Each list decides by its own key whether it takes the chat, so one new chat may be put into
  // several lists.
  editQueries<ChatLast>(queryClient, lists, (list, queryKey) => {
    const filters = getQueryInput(queryKey)
    // `fitsList` leaves pinning out of account, so pinned lists are refused here. `toListChat`
    // sets `projectId` to null, which is why the chat's own is put over it.
    return !filters.pinned && fitsList(found, filters, isOfTask)
      ? prependChatLastItem(list, { ...toListChat(chat), projectId })
      : list
  })
  if (chatVisibility === VISIBILITIES.PRIVATE) reportCreatedChat(chat.id)
  if (projectId !== null) {
    // The project is read again rather than edited, and nobody waits for it. Other projects stay
    // as they are.
    void queryClient.invalidateQueries({
      queryKey: procedureUtils.project.byId.queryKey({ id: projectId })
    })
  }
}

export type ChatTitles = Partial<Pick<ListChat, "title" | "generatedTitle" | "userTitle">>

/** Calls a chat something else wherever it is listed. */
export const renameChatInLists = (
  queryClient: QueryClient,
  chatId: string,
  titles: ChatTitles
): QueriesSnapshot => [
  ...editQueries<ChatLast>(queryClient, lists, (list) => changeChatLastItem(list, chatId, titles)),
  ...editQueries<ProjectWithChats>(queryClient, projects, (project) => {
    // A cached project without this chat has nothing to rename and is returned unchanged.
    const chat = project.chats[chatId]
    return chat
      ? { ...project, chats: { ...project.chats, [chatId]: { ...chat, ...titles } } }
      : project
  })
]

/** Forgets a chat that is gone. */
export function removeChatFromLists(queryClient: QueryClient, chatId: string): void {
  // The store keeps its marks by chat id, apart from the queries, so they are settled here as
  // well.
  chatAppStore.markChatReadInStore(chatId)
  chatAppStore.setGenerating(chatId, false)
  editQueries<ChatLast>(queryClient, lists, (list) => removeChatLastItem(list, chatId))
  editQueries<ProjectWithChats>(queryClient, projects, (project) => {
    // Takes the chat out by copying the others, which leaves the cached object itself untouched.
    const { [chatId]: gone, ...chats } = project.chats
    return gone ? { ...project, chats } : project
  })
}
