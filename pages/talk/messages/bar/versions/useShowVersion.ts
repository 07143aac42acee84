import { useMutation } from "@tanstack/react-query"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { activateStoreMessage, getChatMessagesCache } from "../../../chat-data/index.ts"
import { useReactionPrompt } from "../reactions/ReactionPromptContext.tsx"

/** Gives a function that shows another version of a message, and what follows it. */
export function useShowVersion({ id, chatId, turn }: ChatMessage) {
  const t = useTranslations("Chat.message_bar")
  const { setPromptKey } = useReactionPrompt()
  const { mutate, isPending } = useMutation(
    procedureUtils.message.setActive.mutationOptions({
      async onMutate({ version }) {
        const cache = getChatMessagesCache()
        await cache.cancel({ chatId })
        const before = cache.getData({ chatId })
        // Pages hold what is shown. A version that is not here comes with its branch.
        const isHere = before?.items.some((item) => item.id === id && item.version === version)
        if (isHere) activateStoreMessage(cache, { chatId, messageId: id, messageVersion: version })
        setPromptKey(null)
        return before
      },
      onError(_error, _key, before) {
        if (before) getChatMessagesCache().setData({ chatId }, before)
        toast.error(t("version_failed"))
      },
      async onSuccess() {
        await getChatMessagesCache().loadSwitchedBranch({ chatId, fromTurn: turn })
        // Which documents are shown goes by the messages that are there.
        await queryClient.invalidateQueries(procedureUtils.canva.all.queryFilter({ chatId }))
      }
    }),
    queryClient
  )
  return { isPending, showVersion: (version: number) => mutate({ id, version }) }
}
