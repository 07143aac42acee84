import { useMutation } from "@tanstack/react-query"
import { useCallback } from "react"
import {
  chatAppStore,
  getProjectIdsForChat,
  invalidateUnreadProjects,
  removeUnreadChatFromCache
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

const unreadChats = procedureUtils.notifications.unreadChats.queryFilter()

/** Takes the unread mark off a chat, here and in the service. */
export function useMarkChatRead(): (chatId: string) => void {
  const { mutate } = useMutation(
    procedureUtils.notifications.markChatRead.mutationOptions({
      // A list that was asked for before has the chat still.
      onSuccess: (_, { chatId }) => removeUnreadChatFromCache(queryClient, chatId),
      onError: () => queryClient.invalidateQueries(unreadChats)
    }),
    queryClient
  )
  return useCallback(
    (chatId) => {
      const { unreadProjectChatIdsMap } = chatAppStore.getState()
      const projectIds = getProjectIdsForChat(unreadProjectChatIdsMap, chatId)
      chatAppStore.markChatReadInStore(chatId)
      void queryClient.cancelQueries(unreadChats)
      removeUnreadChatFromCache(queryClient, chatId)
      invalidateUnreadProjects(queryClient, projectIds)
      mutate({ chatId })
    },
    [mutate]
  )
}
