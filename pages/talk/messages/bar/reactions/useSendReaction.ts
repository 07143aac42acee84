/*
 * Sends a reaction to one version of a message and writes it into the cached messages before the
 * service has replied. A failure raises a notice here, and the returned promise still rejects, so
 * callers catch it without telling the user again.
 */
import { useMutation } from "@tanstack/react-query"
import type { ChatMessage, Reaction } from "#shared/records/chat/index.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { updateStoreMessage, getChatMessagesCache } from "../../../chat-data/index.ts"

export interface SentReaction {
  readonly reaction: Reaction
  readonly reactionDetail?: string
  readonly reactionComment?: string
}

/** Gives a function that sends a reaction. It shows at once, and goes again if the service refuses it. */
export function useSendReaction({ chatId, id, version, reaction: before }: ChatMessage) {
  const t = useTranslations("Chat.message_bar")
  const show = updateStoreMessage(getChatMessagesCache(), {
    chatId,
    messageId: id,
    messageVersion: version
  })
  const { mutateAsync } = useMutation(
    procedureUtils.message.react.mutationOptions({
      // Only the reaction is put into the cache; the reason and comment go to the service alone.
      onMutate: ({ reaction }) => show({ reaction }),
      onError() {
        show({ reaction: before })
        toast.error(t("error"))
      }
    }),
    queryClient
  )
  return (reaction: SentReaction) => mutateAsync({ chatId, id, version, ...reaction })
}
