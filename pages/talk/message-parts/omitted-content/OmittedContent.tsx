import { skipToken, useQuery } from "@tanstack/react-query"
import { useEffect, type Ref } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { LoadFailure, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useChatMessagesCache, storeLoadedMessageContent } from "../../chat-data/index.ts"
import { useIsNear } from "./useIsNear.ts"

/** After a failure the service is asked again this much later, without anybody's help. */
const askAgainMs = 10_000

interface OmittedContentProps {
  readonly message: ChatMessage
}

/** Stands for a message's content, which is read as soon as somebody comes near. */
export function OmittedContent({ message }: OmittedContentProps) {
  const [isNear, watch] = useIsNear()
  return isNear ? <ContentOnItsWay message={message} /> : <Placeholder ref={watch} />
}

function ContentOnItsWay({ message }: OmittedContentProps) {
  const { hasFailed, isFetching, tryAgain } = useOmittedMessageContent(message)
  const t = useTranslations("Chat.message")
  if (!hasFailed) return <Placeholder />
  return (
    <LoadFailure text={t("not_loaded")} isRetrying={isFetching} onRetry={() => void tryAgain()} />
  )
}

function Placeholder({ ref }: { readonly ref?: Ref<HTMLDivElement> }) {
  return (
    <div ref={ref} aria-hidden className="flex flex-col gap-3 py-2">
      <SivoSkeleton className="h-2.5 w-full" />
      <SivoSkeleton className="h-2.5 w-full" />
      <SivoSkeleton className="h-2.5 w-2/3" />
    </div>
  )
}

/** Reads a shown message whose content the list has left out, and keeps it with the others. */
export function useOmittedMessageContent(message: ChatMessage) {
  const { chatId, id: messageId, version: messageVersion, contentOmitted } = message
  const cache = useChatMessagesCache()
  const read = procedureUtils.message.get.queryOptions(
    contentOmitted ? { chatId, messageId, messageVersion } : skipToken
  )
  const {
    data: loaded,
    errorUpdateCount,
    isFetching,
    refetch: tryAgain
  } = useQuery(
    { ...read, refetchInterval: ({ state }) => state.status === "error" && askAgainMs },
    queryClient
  )
  useEffect(() => {
    if (loaded) storeLoadedMessageContent(cache, loaded)
  }, [cache, loaded])
  // It says so until it is there, also while it is asked for again.
  return { hasFailed: !loaded && errorUpdateCount > 0, isFetching, tryAgain }
}
