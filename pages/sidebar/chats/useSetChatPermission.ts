import { PERMISSIONS, type ProductType } from "#shared/chat/kinds.ts"
import { useMutation, type QueryKey } from "@tanstack/react-query"
import {
  editQueries,
  getChatLastItems,
  getQueryInput,
  removeChatLastItem,
  restoreQueriesSnapshot,
  type ChatLast
} from "../../chat-lists/index.ts"
import { toast } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import {
  getProductChatRoute,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../query/index.ts"

export interface ChatListKeys {
  readonly pinned: QueryKey
  readonly chats: QueryKey
}

/** Archives a chat or brings it back. Its row goes at once. */
export function useSetChatPermission(productType: ProductType, { pinned, chats }: ChatListKeys) {
  const t = useTranslations("Chat.left_panel")
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const { mutate } = useMutation(
    procedureUtils.chat.setPermission.mutationOptions({
      async onMutate({ id }) {
        const pinnedChats = queryClient.getQueryData<ChatLast>(pinned)
        const isPinned = pinnedChats && getChatLastItems(pinnedChats).some((chat) => chat.id === id)
        const queryKey = isPinned ? pinned : chats
        await queryClient.cancelQueries({ queryKey })
        return editQueries<ChatLast>(queryClient, queryKey, (list) => removeChatLastItem(list, id))
      },
      onError(_error, { permission }, snapshot) {
        if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
        toast.error(t(permission === PERMISSIONS.READ_ONLY ? "archive_failed" : "restore_failed"))
      },
      onSuccess({ projectId }, { id, permission }) {
        if (projectId !== null) {
          const queryKey = procedureUtils.project.byId.queryKey({ id: projectId })
          void queryClient.invalidateQueries({ queryKey })
        }
        void queryClient.invalidateQueries(procedureUtils.chat.byId.queryFilter({ id }))
        // The lists that have the chat from now on.
        void queryClient.invalidateQueries({
          queryKey: procedureUtils.chat.last.pathKey(),
          predicate: ({ queryKey }) =>
            (getQueryInput(queryKey).chatPermission ?? PERMISSIONS.WRITE) === permission
        })
        const isArchived = permission === PERMISSIONS.READ_ONLY
        toast.success(t(isArchived ? "archive_success_toast" : "restore_success_toast"))
        if (getUrlChatIdFromPathname(getLocation().pathname) === id) {
          push(getProductChatRoute(productType))
        }
      }
    }),
    queryClient
  )
  return mutate
}
