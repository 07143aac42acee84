import { useMemo } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeSessionActions } from "../live-session/useCodeSession.ts"
import { isOptimisticSessionId } from "../session-model/messageIds.ts"
import type { SessionMessage } from "../session-model/SessionMessage.ts"
import { getRetryMessageContent } from "../thread/items/retryContent.ts"
import type { SessionThreadHost } from "../thread/SessionThreadHost.ts"
import type { ThreadItem, UserMessageItem } from "../transcript/threadItems.ts"
import {
  getMessageAttachmentChunks,
  getUserMessageContentParts
} from "../transcript/userContent.ts"
import { useRetryTurn } from "../transcript/useRetryTurn.ts"
import { useTrackTurnRetry, useTurnRetryFeedback } from "./rewind/useTurnRetry.ts"

interface ThreadHostOptions {
  readonly projectId: string
  readonly sessionId: string
  readonly items: readonly ThreadItem[]
  readonly isSettled: boolean
  readonly rewind: ((item: UserMessageItem, items: readonly ThreadItem[]) => void) | null
}

/** What the messages of a session can ask for. It stays the same while the agent works. */
export function useSessionThreadHostValue({
  projectId,
  sessionId,
  items,
  isSettled,
  rewind
}: ThreadHostOptions): SessionThreadHost {
  const t = useTranslations("Code.session.thread")
  const { sendMessage, discardMessage } = useCodeSessionActions()
  const retryTurn = useTurnRetryFeedback(useRetryTurn(sessionId))
  const isMade = !isOptimisticSessionId(sessionId)
  const retryable = isMade && isSettled ? findRetryableTurn(items) : undefined
  const retryableItemKey = retryable?.key ?? null
  useTrackTurnRetry(retryable?.failedTurn, { projectId, sessionId })

  const takeBack = useSivoStableCallback((item: UserMessageItem) => rewind?.(item, items))
  // The agent at work would refuse it.
  const canRewind = isMade && isSettled && rewind !== null
  const isRetrying = retryTurn?.isPending ?? false
  const submit = retryTurn?.submit
  return useMemo(
    () => ({
      sessionId: isMade ? sessionId : null,
      rewind: canRewind ? takeBack : null,
      resend({ message }) {
        const { idempotencyKey } = message
        if (idempotencyKey === undefined) return
        sendMessage({ idempotencyKey, ...toMessageToSend(message) }).catch((error: unknown) => {
          console.warn("Failed to send a message again", { error })
          toast.error(t("not_sent"))
        })
      },
      discard({ message: { idempotencyKey } }) {
        if (idempotencyKey !== undefined) discardMessage(idempotencyKey)
      },
      retryTurn: ({ message: { turnId } }) => {
        if (turnId !== undefined) submit?.(turnId)
      },
      retryableItemKey,
      isRetrying,
      openForkSource: null,
      forkAfter: null,
      drawApp: null
    }),
    // `submit` does the same whichever drawing has made it.
    [
      isMade,
      sessionId,
      canRewind,
      takeBack,
      retryableItemKey,
      isRetrying,
      t,
      sendMessage,
      discardMessage,
      submit
    ]
  )
}

/** Only the newest turn can be tried again: the others have been gone past. */
function findRetryableTurn(items: readonly ThreadItem[]) {
  const last = items.at(-1)
  if (last?.type !== "assistant-message" || !last.turnError) return undefined
  const { turnId } = last.message
  return turnId === undefined
    ? undefined
    : { key: last.key, failedTurn: { turnId, errorCode: last.turnError.code } }
}

/** The same key sends the same message: one that has arrived after all is not sent twice. */
const toMessageToSend = ({
  contentChunks,
  messageContext,
  attachmentPreviews: attachments,
  connectorPreviews
}: SessionMessage) => ({
  content: getRetryMessageContent({
    contentParts: getUserMessageContentParts(contentChunks, connectorPreviews),
    attachments: getMessageAttachmentChunks(contentChunks),
    annotations: contentChunks.filter((chunk) => chunk.type === "annotation")
  }),
  messageContext,
  attachments
})
