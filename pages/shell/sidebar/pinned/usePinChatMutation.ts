/*
 * Pins a chat or takes its pin off, and edits the cached data before the service answers. Running
 * list fetches are cancelled first, then showPin rewrites the chat lists, the projects that hold
 * the chat and the chat's own record. The snapshot it returns travels as the mutation's context: a
 * failure restores it, and success and failure alike end with the touched queries being
 * invalidated.
 */
import { useMutation, type QueryClient } from "@tanstack/react-query"
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  allChatsQueryParams,
  type ChatHistoryQueryInput,
  type ChatLast,
  editQueries,
  findListChat,
  findProjectListChat,
  fitsList,
  getPinnedChatQueryParams,
  getQueryInput,
  invalidateSidebarQueries,
  isCachedScheduledTaskChat,
  needsChatOriginLookup,
  prependChatLastItem,
  type QueriesSnapshot,
  removeChatLastItem,
  restoreQueriesSnapshot
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

export interface PinVariables {
  readonly chatId: string
  readonly pinned: boolean
}

export interface PinContext {
  /**
   * Serves twice: its contents undo the edit after a failure, and its query keys tell which
   * queries to read again.
   */
  readonly snapshot: QueriesSnapshot
  /** Null when the chat is in none, or nobody knows. */
  readonly projectId: string | null
  readonly chatHistoryQueryInput: ChatHistoryQueryInput
}

export interface PinSettings {
  readonly productType: ProductType
  readonly projectId?: string | null
  readonly chatHistoryQueryInput?: ChatHistoryQueryInput
}

/** One after the other: the last change counts, and a pinned chat is moved to a place between its neighbours. */
export const pinnedChatsScope = { id: "pinned chats" }

/** Pins a chat or takes the pin off. The lists show it at once. */
export function usePinChatMutation({
  productType,
  projectId = null,
  chatHistoryQueryInput = { productType }
}: PinSettings) {
  const t = useTranslations("Chat.left_panel")
  const mutation = useMutation(
    procedureUtils.chat.setPinned.mutationOptions({
      scope: pinnedChatsScope,
      async onMutate(variables): Promise<PinContext> {
        // An answer that is on its way would bring the old place back.
        await queryClient.cancelQueries(procedureUtils.chat.last.pathFilter())
        const snapshot = showPin(queryClient, variables)
        return { snapshot, projectId, chatHistoryQueryInput }
      },
      onError(_error, { pinned }, context) {
        // The context is undefined when onMutate itself failed, and then there is no snapshot to
        // put back.
        if (context) restoreQueriesSnapshot(queryClient, context.snapshot)
        toast.error(t(pinned ? "pin_failed" : "unpin_failed"))
      },
      onSettled(_answer, _error, variables, context) {
        // Runs after a failure as well, so that the restored lists are also compared with the
        // service.
        if (context) invalidatePinChatCaches(context, queryClient, procedureUtils, variables)
      }
    }),
    queryClient
  )
  return { mutation }
}

/** Moves the chat between the page's copies of the lists. */
function showPin(queryClient: QueryClient, { chatId, pinned }: PinVariables): QueriesSnapshot {
  const lists = procedureUtils.chat.last.pathKey()
  const projects = procedureUtils.project.byId.pathKey()
  // Has to come before the edits: they take the chat out of the lists it is looked up in. Chat
  // lists are searched first, then the chats of cached projects.
  const found =
    findListChat(queryClient, lists, chatId) ?? findProjectListChat(queryClient, projects, chatId)
  const mayBeOfTask =
    isCachedScheduledTaskChat(queryClient, chatId) || needsChatOriginLookup(queryClient, chatId)
  return [
    ...editQueries<ChatLast>(queryClient, lists, (list, queryKey) => {
      const filters = getQueryInput(queryKey)
      // A list whose input says nothing about pins counts as a list of unpinned chats. When a chat
      // is pinned, such a list loses it and a list with pinned: true can gain it; when the pin
      // comes off, it is the other way round.
      if ((filters.pinned ?? false) !== pinned) return removeChatLastItem(list, chatId)
      // A chat that no cache holds cannot be drawn, and one that the filters exclude does not
      // belong here. In both cases the list stays as it is.
      return found && fitsList(found, filters, mayBeOfTask)
        ? prependChatLastItem(list, { ...found.chat, pinned })
        : list
    }),
    ...editQueries<ProjectWithChats>(queryClient, projects, (project) => {
      // A project keeps its chat whether pinned or not, so here the flag changes and the entry
      // stays.
      const chat = project.chats[chatId]
      return chat
        ? { ...project, chats: { ...project.chats, [chatId]: { ...chat, pinned } } }
        : project
    }),
    ...editQueries<ChatRecord>(
      queryClient,
      procedureUtils.chat.byId.queryKey({ id: chatId }),
      (chat) => ({ ...chat, pinned })
    )
  ]
}

/** Reads again what a pin has touched. */
export function invalidatePinChatCaches(
  { snapshot, projectId, chatHistoryQueryInput }: PinContext,
  queryClient: QueryClient,
  utils: typeof procedureUtils,
  { chatId }: PinVariables
): void {
  const record = utils.chat.byId.queryKey({ id: chatId })
  // The project named by the caller wins over the one in the cached chat record. With neither, no
  // project query is added below.
  const chatProjectId = projectId ?? queryClient.getQueryData(record)?.projectId
  // The snapshot covers the queries that were edited. The keys after it name the caller's own
  // lists and the chat's record, whether or not the edit reached them.
  invalidateSidebarQueries(queryClient, [
    ...snapshot.map(({ queryKey }) => queryKey),
    utils.chat.last.infiniteQueryKey({ ...allChatsQueryParams, ...chatHistoryQueryInput }),
    utils.chat.last.queryKey(getPinnedChatQueryParams(chatHistoryQueryInput)),
    record,
    ...(chatProjectId ? [utils.project.byId.queryKey({ id: chatProjectId })] : [])
  ])
}
