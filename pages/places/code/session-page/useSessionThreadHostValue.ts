/*
 * Gathers what a session's thread can do to its messages into one memoised host object: resend,
 * change, discard, retry, rewind, fork and summarize. Several actions are null when the session's
 * condition rules them out, so the thread can tell what to offer. Messages that can be resent,
 * changed or discarded are identified by their idempotency key, and failed turns by their turn id.
 * The memo depends on single values rather than on the item list, so new items alone do not
 * rebuild the host.
 */
import { useMemo, type RefObject } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { SessionComposerHandle } from "../../../coding/composer/index.ts"
import { drawMcpApp, sessionAppContext } from "../../../coding/live-apps/index.ts"
import { isOptimisticSessionId } from "../../../coding/session-records/index.ts"
import type { SessionMessage } from "../../../coding/session-records/index.ts"
import {
  useCodeSessionActions,
  getRetryMessageContent,
  getMessageAttachmentChunks,
  getUserMessageContentParts,
  useRetryTurn
} from "../../../coding/session/index.ts"
import type {
  SessionThreadHost,
  ThreadItem,
  UserMessageItem
} from "../../../coding/session/index.ts"
import { useTrackTurnRetry, useTurnRetryFeedback } from "./rewind/useTurnRetry.ts"
import { useForks } from "./useForks.ts"
import { useSummaries } from "./useSummaries.ts"

interface ThreadHostOptions {
  readonly projectId: string
  readonly sessionId: string
  readonly items: readonly ThreadItem[]
  readonly session: CodeSession | undefined
  readonly isSettled: boolean
  /** Nothing runs, and nothing waits to run. */
  readonly canSummarize: boolean
  readonly rewind: ((item: UserMessageItem, items: readonly ThreadItem[]) => void) | null
  readonly composer: RefObject<SessionComposerHandle | null>
}

/** What the messages of a session can ask for. It stays the same while the agent works. */
export function useSessionThreadHostValue({
  projectId,
  sessionId,
  items,
  session,
  isSettled,
  canSummarize,
  rewind,
  composer
}: ThreadHostOptions): SessionThreadHost {
  const t = useTranslations("Code.session.thread")
  const { sendMessage, discardMessage } = useCodeSessionActions()
  const retryTurn = useTurnRetryFeedback(useRetryTurn(sessionId))
  const isMade = !isOptimisticSessionId(sessionId)
  // Nothing is offered for retry while the session has only an optimistic id or is not settled.
  const retryable = isMade && isSettled ? findRetryableTurn(items) : undefined
  // `findRetryableTurn` returns a new object on each drawing. The key is a plain value, so the
  // memo below holds as long as the same item can be retried.
  const retryableItemKey = retryable?.key ?? null
  useTrackTurnRetry(retryable?.failedTurn, { projectId, sessionId })

  // Binds the current `items` here, so the thread passes only the message and the list stays out
  // of the memo's dependencies.
  const takeBack = useSivoStableCallback((item: UserMessageItem) => rewind?.(item, items))
  // The agent at work would refuse it.
  const canRewind = isMade && isSettled && rewind !== null
  const { forkAfter, openForkSource } = useForks(session)
  const forkBoundaryEntryId = session?.forkedFrom?.entryId ?? null
  const { summarize, summarizedEntryId } = useSummaries(sessionId)
  // The memo takes these two values instead of the `retryTurn` object, which may itself be null.
  const isRetrying = retryTurn?.isPending ?? false
  const submit = retryTurn?.submit
  return useMemo(
    () => ({
      projectId,
      sessionId: isMade ? sessionId : null,
      rewind: canRewind ? takeBack : null,
      resend({ message }) {
        const { idempotencyKey } = message
        if (idempotencyKey === undefined) return
        // The same key goes to the service and then to the app context, which hears of the
        // submission only once sending has succeeded.
        sendMessage({ idempotencyKey, ...toMessageToSend(message) }).then(
          () => sessionAppContext.current?.acceptSubmission(idempotencyKey),
          (error: unknown) => {
            logFailure("Failed to send a message again", { error })
            toast.error(t("not_sent"))
          }
        )
      },
      change(item) {
        const { idempotencyKey } = item.message
        // Without a composer to receive the text the message stays where it is, because discarding
        // it would lose it.
        if (idempotencyKey === undefined || !composer.current) return
        // Restoring comes before discarding: if it throws, the message has not been thrown away
        // yet.
        composer.current.restoreUnsentMessage(item)
        discardMessage(idempotencyKey)
      },
      discard({ message: { idempotencyKey } }) {
        if (idempotencyKey !== undefined) discardMessage(idempotencyKey)
      },
      retryTurn: ({ message: { turnId } }) => {
        if (turnId !== undefined) submit?.(turnId)
      },
      retryableItemKey,
      isRetrying,
      forkBoundaryEntryId,
      openForkSource,
      forkAfter,
      summarize: canSummarize && summarizedEntryId === null ? summarize : null,
      summarizedEntryId,
      drawApp: drawMcpApp
    }),
    // `submit` does the same whichever drawing has made it.
    [
      isMade,
      projectId,
      sessionId,
      canRewind,
      takeBack,
      retryableItemKey,
      isRetrying,
      forkBoundaryEntryId,
      openForkSource,
      forkAfter,
      canSummarize,
      summarize,
      summarizedEntryId,
      t,
      sendMessage,
      discardMessage,
      composer,
      submit
    ]
  )
}

/** Only the newest turn can be tried again: the others have been gone past. */
function findRetryableTurn(items: readonly ThreadItem[]) {
  // Looks at the last item alone. A thread that ends in a failed answer yields that answer; once a
  // user message follows it, the result is undefined, and so it is for an empty thread.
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
