import { useMemo, useRef } from "react"
import { SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { browserWakeSignal } from "../../../base/wake/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import type { AnswerTaker } from "../../../talk/asking/index.ts"
import { ChatInputContainer, useChatInput } from "../../../talk/composer/index.ts"
import { MessageStatus } from "../../../talk/messages/index.ts"
import type { EarlierHistory } from "../../../talk/scroll/index.ts"
import { SessionComposer, type SessionComposerHandle } from "../composer/SessionComposer.tsx"
import { CodeSessionProvider } from "../live-session/CodeSessionProvider.tsx"
import { useCodeSession } from "../live-session/useCodeSession.ts"
import type { EarlierMessages } from "../live-session/useSessionSubscription.ts"
import { isOptimisticSessionId } from "../session-model/messageIds.ts"
import type { SessionMessage } from "../session-model/SessionMessage.ts"
import { SessionThread } from "../thread/SessionThread.tsx"
import { SessionThreadHostContext } from "../thread/SessionThreadHost.ts"
import { useHasLastedFor } from "../transcript/useHasLastedFor.ts"
import { getSessionLoadFailure } from "./getSessionLoadFailure.ts"
import { getShownTodoListByItemKey } from "./notices/shownTodoLists.ts"
import { useIntegrationWarningToasts, useSessionNoticeToasts } from "./notices/useSessionToasts.ts"
import { PendingRequest } from "./requests/PendingRequest.tsx"
import { useSessionRewind } from "./rewind/useSessionRewind.tsx"
import { SessionHeader } from "./SessionHeader.tsx"
import { SessionLoadFailureView } from "./SessionLoadFailureView.tsx"
import { useAddComment } from "./useAddComment.ts"
import { useConversationKey } from "./useConversationKey.ts"
import { useSessionItems } from "./useSessionItems.ts"
import { useSessionThreadHostValue } from "./useSessionThreadHostValue.ts"

export interface SessionPageViewProps {
  readonly projectId: string
  readonly sessionId: string
}

/** One coding session: what was said and done in it, and where to say more. */
export const SessionPageView = (page: SessionPageViewProps) => (
  <CodeSessionProvider sessionId={page.sessionId} wakeSignal={browserWakeSignal}>
    <SessionPageContent {...page} />
  </CodeSessionProvider>
)

/** Nobody needs to hear of a connection that is back at once. In milliseconds. */
const UNNOTICED_MS = 3000

function SessionPageContent({ projectId, sessionId }: SessionPageViewProps) {
  const t = useTranslations("Code.session")
  const live = useCodeSession()
  const { state, subscriptionError } = live
  const input = useChatInput()
  const taker = useRef<AnswerTaker>(null)
  const composer = useRef<SessionComposerHandle>(null)
  const { data: session, error } = useCodeQuery(
    ({ sessions }) => sessions.byId.queryOptions({ id: sessionId }),
    { isEnabled: !isOptimisticSessionId(sessionId) }
  )
  useIntegrationWarningToasts(state?.integrationWarnings)
  useSessionNoticeToasts(sessionId, state?.sessionNotices)
  const rewind = useSessionRewind({ projectId, sessionId, composer })
  const conversationKey = useConversationKey(sessionId)
  const items = useSessionItems({
    conversationKey,
    state,
    cutEntryId: rewind.cutEntryId,
    forkBoundaryEntryId: session?.forkedFrom?.entryId
  })
  const host = useSessionThreadHostValue({
    projectId,
    sessionId,
    items,
    isSettled: state !== null && !state.activeTurn,
    rewind: session?.currentHostKind === "local" ? rewind.start : null
  })
  const addComment = useAddComment(sessionId)
  const todoListByItemKey = useMemo(() => getShownTodoListByItemKey(items), [items])
  const failure = state ? undefined : getSessionLoadFailure(subscriptionError ?? error)
  const isLost = useHasLastedFor(live.isReconnecting, UNNOTICED_MS)
  return (
    <SessionThreadHostContext value={host}>
      <SessionHeader session={session} />
      <div className="flex min-h-0 w-full flex-1 flex-col">
        {failure ? (
          <SessionLoadFailureView failure={failure} onRetry={live.refresh} />
        ) : (
          <SessionThread
            conversationKey={conversationKey}
            items={items}
            todoListByItemKey={todoListByItemKey}
            requestKey={findLastSent(state?.messages)}
            earlierHistory={toEarlierHistory(live.earlierMessages)}
            loadingContent={
              live.isLoadingInitialState && (
                <div className="flex justify-center py-8">
                  <SivoLoader size="sm" aria-label={t("loading")} />
                </div>
              )
            }
            endSlot={
              isLost && (
                <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))]">
                  <MessageStatus>{t("reconnecting")}</MessageStatus>
                </div>
              )
            }
            onEndReached={() => input.current?.focus()}
            onComment={addComment}
          />
        )}
        <ChatInputContainer className="composer-at-end pb-4">
          <PendingRequest taker={taker} />
          <SessionComposer
            ref={composer}
            projectId={projectId}
            sessionId={sessionId}
            taker={taker}
            rewind={rewind.ofComposer}
          />
        </ChatInputContainer>
      </div>
    </SessionThreadHostContext>
  )
}

/** The view goes to what the user has sent on this page. */
const findLastSent = (messages: readonly SessionMessage[] = []): string | null =>
  messages.findLast(
    ({ deliveryStatus }) => deliveryStatus !== undefined && deliveryStatus !== "error"
  )?.idempotencyKey ?? null

const toEarlierHistory = ({ hasMore, load }: EarlierMessages): EarlierHistory =>
  hasMore
    ? { status: "available", loadWithinScreen: true, load: async () => load() }
    : { status: "none" }
