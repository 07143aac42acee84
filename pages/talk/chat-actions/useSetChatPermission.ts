import { useMutation, type QueryKey } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import { PERMISSIONS, type ProductType } from "#shared/records/chat/kinds.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  editQueries,
  getQueryInput,
  removeChatLastItem,
  restoreQueriesSnapshot,
  type ChatLast
} from "../../parts/chat-lists/index.ts"
import {
  getProductChatRoute,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../service/navigation/index.ts"
import { getUrlChatIdFromPathname } from "../../service/product-surfaces/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

const lists = procedureUtils.chat.last.pathKey()
const projects = procedureUtils.project.byId.pathKey()

interface PermissionChange {
  readonly id: string
  /** Archived chats can only be read. */
  readonly permission: ChatRecord["permission"]
}

/** Archives a chat or brings it back. Its row goes at once. */
export function useSetChatPermission(productType: ProductType): (change: PermissionChange) => void {
  const t = useTranslations("Chat.left_panel")
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const { mutate } = useMutation(
    procedureUtils.chat.setPermission.mutationOptions({
      async onMutate({ id, permission }) {
        const isLeft = (queryKey: QueryKey): boolean => permissionOf(queryKey) !== permission
        // A list that has not been there yet is read to its end: nobody would ask for it again.
        await Promise.all(
          [lists, projects].map((queryKey) =>
            queryClient.cancelQueries({
              queryKey,
              predicate: (query) => query.state.data !== undefined && isLeft(query.queryKey)
            })
          )
        )
        return [
          ...editQueries<ChatLast>(queryClient, lists, (list, queryKey) =>
            isLeft(queryKey) ? removeChatLastItem(list, id) : list
          ),
          ...editQueries<ProjectWithChats>(queryClient, projects, (project, queryKey) => {
            const { [id]: chat, ...chats } = project.chats
            return chat && isLeft(queryKey) ? { ...project, chats } : project
          })
        ]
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
          queryKey: lists,
          predicate: ({ queryKey }) => permissionOf(queryKey) === permission
        })
        const isArchived = permission === PERMISSIONS.READ_ONLY
        // What happened last to a chat takes the place of what was told before.
        const toastId = `permission of ${id}`
        if (isArchived) {
          const undo = () => mutate({ id, permission: PERMISSIONS.WRITE })
          toast.success(
            {
              title: t("archive_success_toast"),
              actions: [{ variant: "secondary", onClick: undo, children: t("undo") }]
            },
            { id: toastId }
          )
        } else toast.success(t("restore_success_toast"), { id: toastId })
        // Whoever brings back the chat that is open wants to go on in it.
        if (isArchived && getUrlChatIdFromPathname(getLocation().pathname) === id) {
          push(getProductChatRoute(productType))
        }
      }
    }),
    queryClient
  )
  return mutate
}

/** Of the chats that a cached list holds. */
const permissionOf = (queryKey: QueryKey): string =>
  getQueryInput(queryKey).chatPermission ?? PERMISSIONS.WRITE
