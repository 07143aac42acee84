/*
 * Removes a turn from the cached messages at once, then has the service delete it, and puts the
 * old list back if that fails. The returned function decides first whether there is anything to
 * send: an unsent message is dropped locally, and for a sent one the user is asked before the
 * mutation starts.
 */
import { useMutation } from "@tanstack/react-query"
import { useContext } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useLeaveDeletedChat } from "../../chat-actions/index.ts"
import { getChatMessagesCache, chatMessagesBeforeTurn } from "../../chat-data/index.ts"
import { ChatContext } from "../../conversation/index.ts"
import { useAskBeforeRewind } from "../../undo/index.ts"

export interface DeletedTurn {
  readonly message: ChatMessage
  readonly isGenerating: boolean
  readonly isReadOnly: boolean
}

/** Gives a function that removes a message's turn and everything after it. */
export function useDeleteTurn({
  message,
  isGenerating,
  isReadOnly
}: DeletedTurn): () => Promise<void> {
  const t = useTranslations("Chat.message_bar")
  // Outside a ChatContext this is undefined, and a message is then treated as sent.
  const conversation = useContext(ChatContext)?.conversation
  const leaveDeletedChat = useLeaveDeletedChat()
  const askBeforeRewind = useAskBeforeRewind()
  const { mutateAsync } = useMutation(
    procedureUtils.message.delete.mutationOptions({
      async onMutate({ chatId, turn }) {
        const cache = getChatMessagesCache()
        // A fetch still running could otherwise write the deleted messages back over the shortened
        // list.
        await cache.cancel({ chatId })
        const before = cache.getData({ chatId })
        cache.setData({ chatId }, (list) => chatMessagesBeforeTurn(list, turn))
        // Handed to onError as its third argument.
        return before
      },
      onError(_error, { chatId }, before) {
        // Undefined if no list was cached, in which case there is nothing to put back.
        if (before) getChatMessagesCache().setData({ chatId }, before)
        toast.error(t("delete_failed"))
      },
      async onSuccess({ deletedChat }, { chatId }) {
        // A chat that is gone has no messages or documents left to refresh.
        if (deletedChat) leaveDeletedChat(chatId)
        else
          await Promise.all([
            getChatMessagesCache().refresh({ chatId }),
            // Its documents are gone, too: one that is open closes.
            queryClient.invalidateQueries(procedureUtils.canva.all.queryFilter({ chatId }))
          ])
      }
    }),
    queryClient
  )
  return async () => {
    const { id, version, chatId, turn } = message
    // Without an id the service could not tell which message is meant.
    if (isGenerating || isReadOnly || !id) return
    if (conversation?.isUnsent(message)) {
      conversation.dropUnsent()
      return
    }
    if (!(await askBeforeRewind(id))) return
    // The failure has been shown.
    await mutateAsync({ id, version, chatId, turn }).catch(() => {})
  }
}
