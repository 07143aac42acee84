/*
 * Reorders a pinned chat in the cached list before the service answers, and puts the old order
 * back with a toast when the call fails. The scope is the one that pinning uses, so React Query
 * runs moves and pin changes one at a time.
 */
import { useMutation } from "@tanstack/react-query"
import type { PinnedPlace } from "#shared/service/chat.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  type ChatHistoryQueryInput,
  type ChatLast,
  editQueries,
  getPinnedChatQueryParams,
  restoreQueriesSnapshot
} from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { applyPinnedChatReorder } from "./pinnedOrder.ts"
import { pinnedChatsScope } from "./usePinChatMutation.ts"

/** Gives a pinned chat another place among the pinned ones. */
export function useMovePinnedChat(history: ChatHistoryQueryInput): (place: PinnedPlace) => void {
  const t = useTranslations("Chat.left_panel")
  const queryKey = procedureUtils.chat.last.queryKey(getPinnedChatQueryParams(history))
  const { mutate } = useMutation(
    procedureUtils.chat.movePinned.mutationOptions({
      scope: pinnedChatsScope,
      async onMutate(place) {
        // A fetch still under way could otherwise write the old order over the edit that follows.
        await queryClient.cancelQueries({ queryKey })
        // Data with pages is left as it is, and a flat list gets its items reordered. The returned
        // snapshot reaches onError as its third argument.
        return editQueries<ChatLast>(queryClient, queryKey, (list) =>
          "pages" in list ? list : { ...list, items: applyPinnedChatReorder(list.items, place) }
        )
      },
      onError(_error, _place, snapshot) {
        if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
        toast.error(t("move_failed"))
      }
    }),
    queryClient
  )
  return mutate
}
