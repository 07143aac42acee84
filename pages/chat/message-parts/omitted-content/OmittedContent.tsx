/*
 * Loads the content of a message that came without it, and shows grey lines meanwhile. The loaded
 * message is not drawn here: it goes into the messages cache, and whoever reads the list from
 * there gets the full message.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import type { ChatMessage } from "#shared/chat/index.ts"
import { SivoSkeleton } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { procedureUtils, queryClient } from "../../../query/index.ts"
import { useChatMessagesCache } from "../../messages-cache/getChatMessagesCache.ts"
import { storeLoadedMessageContent } from "../../messages-cache/storeLoadedMessageContent.ts"

/** Stands for a message's content until it has been read. */
export function OmittedContent({ message }: { readonly message: ChatMessage }) {
  const { hasFailed } = useOmittedMessageContent(message)
  const t = useTranslations("Chat.message")
  // Only a failure is told in words; the grey lines are hidden from screen readers.
  if (hasFailed) return <p className="text-ui-sm text-muted">{t("not_loaded")}</p>
  return (
    <div aria-hidden className="flex flex-col gap-3 py-2">
      <SivoSkeleton className="h-2.5 w-full" />
      <SivoSkeleton className="h-2.5 w-full" />
      <SivoSkeleton className="h-2.5 w-2/3" />
    </div>
  )
}

/** Reads a shown message whose content the list has left out, and keeps it with the others. */
export function useOmittedMessageContent(message: ChatMessage): { readonly hasFailed: boolean } {
  const { chatId, id: messageId, version: messageVersion, contentOmitted } = message
  const cache = useChatMessagesCache()
  // With `skipToken` nothing is requested, so the hook may be called for a message that has its
  // content, and `hasFailed` is then false. The version is part of the input, so each version is
  // read separately.
  const { data: loaded, isError: hasFailed } = useQuery(
    procedureUtils.message.get.queryOptions(
      contentOmitted ? { chatId, messageId, messageVersion } : skipToken
    ),
    queryClient
  )
  // Writing to the cache changes what other components show, so it waits until after the render.
  // If the list no longer holds this id and version, `storeLoadedMessageContent` leaves it as it
  // is.
  useEffect(() => {
    if (loaded) storeLoadedMessageContent(cache, loaded)
  }, [cache, loaded])
  return { hasFailed }
}
