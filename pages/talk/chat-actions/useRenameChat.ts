/*
 * Shows a chat's new title in the cache before the service has answered. A failure restores the
 * lists from the snapshot, and either way the chat's own entry is invalidated at the end.
 */
import { useMutation } from "@tanstack/react-query"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { renameChatInLists, restoreQueriesSnapshot } from "../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"

/** Gives a chat a title of the user's own. An empty one brings back the service's. */
export function useRenameChat(): (chat: { readonly id: string; readonly title: string }) => void {
  const t = useTranslations("Chat.header")
  const { mutate } = useMutation(
    procedureUtils.chat.rename.mutationOptions({
      onMutate({ id, title }) {
        const queryKey = procedureUtils.chat.byId.queryKey({ id })
        // An empty title is stored as null, so getChatTitle falls back to the generated one. A
        // chat that isn't cached stays so.
        queryClient.setQueryData(queryKey, (chat) => chat && { ...chat, userTitle: title || null })
        return renameChatInLists(queryClient, id, { userTitle: title || null })
      },
      onError(_error, _variables, snapshot) {
        // The snapshot is what renameChatInLists returned. The chat's own entry relies on
        // onSettled.
        if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
        toast.error(t("rename_failed"))
      },
      onSettled: (_answer, _error, { id }) =>
        queryClient.invalidateQueries(procedureUtils.chat.byId.queryFilter({ id }))
    }),
    queryClient
  )
  return mutate
}
