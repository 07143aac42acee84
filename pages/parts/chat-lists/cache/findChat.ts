/*
 * Looks for a chat in what the query cache already holds, without asking the service. A chat may
 * turn up in a list, in a project or among the runs of scheduled tasks, and the finders give it
 * back with the filters or project that tell where it belongs. The caller's query key sets which
 * queries are searched, and the first match wins.
 */
import type { InfiniteData, QueryClient, QueryKey } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import type { ListChat } from "#shared/service/chat.ts"
import type { ProjectChat, ProjectWithChats } from "#shared/service/project.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { getChatLastItems, type ChatLast } from "./chatLast.ts"
import { toListChat } from "./convertChat.ts"
import { getQueryInput, type ListFilters } from "./listFilters.ts"

export interface FoundListChat {
  readonly chat: ListChat
  /** Of the list that holds it. */
  readonly filters: ListFilters
}

export function findListChat(
  queryClient: QueryClient,
  queryKey: QueryKey,
  chatId: string
): FoundListChat | undefined {
  // A query that has not loaded yet comes without data, hence the check of `list`.
  for (const [key, list] of queryClient.getQueriesData<ChatLast>({ queryKey })) {
    const chat = list && getChatLastItems(list).find(({ id }) => id === chatId)
    // A list's chat does not carry its own visibility or permission, so the filters of its list
    // stand in for them.
    if (chat) return { chat, filters: getQueryInput(key) }
  }
  return undefined
}

export interface FoundProjectChat extends Pick<ProjectWithChats, "id" | "productType"> {
  readonly chat: ProjectChat
}

export function findProjectChat(
  queryClient: QueryClient,
  queryKey: QueryKey,
  chatId: string
): FoundProjectChat | undefined {
  // Projects hold their chats by id, so each one takes a single lookup.
  for (const [, project] of queryClient.getQueriesData<ProjectWithChats>({ queryKey })) {
    const chat = project?.chats[chatId]
    if (chat) return { chat, id: project.id, productType: project.productType }
  }
  return undefined
}

/** The same, as if a list had held the chat. */
export function findProjectListChat(
  queryClient: QueryClient,
  queryKey: QueryKey,
  chatId: string
): FoundListChat | undefined {
  const found = findProjectChat(queryClient, queryKey, chatId)
  if (!found) return undefined
  const { chat, id: projectId, productType } = found
  // Unlike a list's chat, a project's chat knows its own access, so the filters come from it and
  // not from a query key.
  const { chatVisibility, chatPermission } = chat
  return {
    chat: { ...toListChat(chat), projectId },
    filters: { chatVisibility, chatPermission, productType }
  }
}

interface Execution {
  readonly chatId: string
}

export function findScheduledTaskChat(
  queryClient: QueryClient,
  queryKey: QueryKey,
  chatId: string
): Execution | undefined {
  // Flattens the loaded pages of every matching query. A run on a page that has not been loaded is
  // not found.
  return queryClient
    .getQueriesData<InfiniteData<{ readonly items: readonly Execution[] }>>({ queryKey })
    .flatMap(([, executions]) => executions?.pages ?? [])
    .flatMap(({ items }) => items)
    .find((execution) => execution.chatId === chatId)
}

const readChatRecord = (queryClient: QueryClient, id: string): ChatRecord | undefined =>
  queryClient.getQueryData<ChatRecord>(procedureUtils.chat.byId.queryKey({ id }))

export function isCachedScheduledTaskChat(queryClient: QueryClient, chatId: string): boolean {
  const executions = procedureUtils.scheduledTask.listLatestExecutions.pathKey()
  // A cached record that names a task is enough. Without one, the loaded runs are searched.
  return (
    Boolean(readChatRecord(queryClient, chatId)?.createdFromScheduledTaskId) ||
    findScheduledTaskChat(queryClient, executions, chatId) !== undefined
  )
}

/** Whether the chat's record has to be read before it can be placed in the lists. */
export function needsChatOriginLookup(queryClient: QueryClient, chatId: string): boolean {
  // A cached record settles the origin either way, while a cached run can only confirm that a task
  // made the chat.
  if (readChatRecord(queryClient, chatId) || isCachedScheduledTaskChat(queryClient, chatId)) {
    return false
  }
  // The origin matters only to lists that leave out the chats of tasks. With none of those in the
  // cache, no lookup is needed.
  return queryClient
    .getQueryCache()
    .findAll({ queryKey: procedureUtils.chat.last.pathKey() })
    .some(({ queryKey }) => getQueryInput(queryKey).includeScheduledTaskChats === false)
}
