/*
 * Wraps the page in the providers of a session, its goal and its loops, then draws the thread, the
 * notices and the composer. The content joins two sources: the live session from `useCodeSession`
 * and the session record from a query by id. From both it builds the items, which feed the thread,
 * the host context, the plan tracking and the end notice. One composer ref is shared by the
 * rewind, the host value and the composer itself. Whether anything is readable decides if a
 * failure takes the thread's place or leaves it standing.
 */
import { useMemo, useRef, type ReactNode } from "react"
import { SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { browserWakeSignal, useHasLastedFor } from "../../../base/wake/index.ts"
import { PendingRequest } from "../../../coding/asks/index.ts"
import {
  UNKNOWN_HOST_KIND,
  ReopenWorkDialog,
  SessionComposer,
  useSessionModelLabels,
  type SessionComposerHandle
} from "../../../coding/composer/index.ts"
import { SessionDock } from "../../../coding/docks/index.ts"
import { getSessionLoadFailure, isSessionGone } from "../../../coding/failures/index.ts"
import { SessionGoalBar, SessionGoalProvider } from "../../../coding/goals/index.ts"
import { SessionLoopsProvider } from "../../../coding/loops/index.ts"
import { useHasCodeFeature } from "../../../coding/session-lists/index.ts"
import { isOptimisticSessionId } from "../../../coding/session-records/index.ts"
import type { SessionMessage } from "../../../coding/session-records/index.ts"
import {
  CodeSessionProvider,
  useCodeSession,
  SessionThreadHostContext,
  SubagentConversationSkeleton,
  useSessionReadOnly
} from "../../../coding/session/index.ts"
import type { EarlierMessages } from "../../../coding/session/index.ts"
import { SessionThread } from "../../../coding/thread/index.ts"
import { PanelLayout } from "../../../panels/dock/index.ts"
import { tryCodeAgain, useCodeQuery } from "../../../service/code-procedures/index.ts"
import type { AnswerTaker } from "../../../talk/asking/index.ts"
import { ChatInputContainer, useChatInput } from "../../../talk/composer/index.ts"
import { MessageStatus } from "../../../talk/messages/index.ts"
import type { EarlierHistory } from "../../../talk/scroll/index.ts"
import { CodePanelSidebarAutoCollapse } from "./CodePanelSidebarAutoCollapse.tsx"
import { SessionClosedNotice } from "./notices/SessionClosedNotice.tsx"
import { SessionEndNotice } from "./notices/SessionEndNotice.tsx"
import { getShownTodoListByItemKey } from "./notices/shownTodoLists.ts"
import { useIntegrationWarningToasts, useSessionNoticeToasts } from "./notices/useSessionToasts.ts"
import { useTrackTodoPlans } from "./notices/useTrackTodoPlans.ts"
import { WaitingHelpers } from "./notices/WaitingHelpers.tsx"
import { useSessionRewind } from "./rewind/useSessionRewind.tsx"
import { SessionHeader } from "./SessionHeader.tsx"
import { SessionLoadFailureView } from "./SessionLoadFailureView.tsx"
import { useAddComment } from "./useAddComment.ts"
import { useSessionItems } from "./useSessionItems.ts"
import { useSessionThreadHostValue } from "./useSessionThreadHostValue.ts"
import { useSyncSessionArtifactsOnActivation } from "./useSyncSessionArtifactsOnActivation.ts"

export interface SessionPageViewProps {
  readonly projectId: string
  readonly sessionId: string
  /** A new session keeps its own when the service has given it an id. */
  readonly conversationKey: string
  /** It stands within another page, which has a header and panels of its own. */
  readonly isWithinPage?: boolean
}

/** One coding session: what was said and done in it, and where to say more. */
export const SessionPageView = (page: SessionPageViewProps) => (
  <CodeSessionProvider sessionId={page.sessionId} wakeSignal={browserWakeSignal}>
    <SessionGoalProvider sessionId={page.sessionId}>
      <SessionLoopsProvider sessionId={page.sessionId}>
        <SessionPageContent {...page} />
      </SessionLoopsProvider>
    </SessionGoalProvider>
  </CodeSessionProvider>
)

/** Nobody needs to hear of a connection that is back at once. In milliseconds. */
const UNNOTICED_MS = 3000

/**
 * Kept apart from `SessionPageView` because its hooks read from the providers rendered there.
 * Called in that component itself, they would run outside of them.
 */
function SessionPageContent({
  projectId,
  sessionId,
  conversationKey,
  isWithinPage = false
}: SessionPageViewProps) {
  const t = useTranslations("Code.session")
  const live = useCodeSession()
  // `state` can still be null when `knownMessages` already has something to show, so the code
  // below treats the two as separate ways to be readable.
  const { state, knownMessages, subscriptionError } = live
  const input = useChatInput()
  // The pending request and the composer are siblings, so the ref that both are given has to be
  // made here, above them.
  const taker = useRef<AnswerTaker>(null)
  const composer = useRef<SessionComposerHandle>(null)
  // While the id is an optimistic one, the query by id stays off.
  const isMade = !isOptimisticSessionId(sessionId)
  const {
    data: session,
    error,
    isFetching,
    refetch
  } = useCodeQuery(({ sessions }) => sessions.byId.queryOptions({ id: sessionId }), {
    isEnabled: isMade
  })
  useIntegrationWarningToasts(state?.integrationWarnings)
  useSessionNoticeToasts(sessionId, state?.sessionNotices)
  const readOnly = useSessionReadOnly(session)
  useSyncSessionArtifactsOnActivation({
    sessionId: session?.id,
    enabled: useHasCodeFeature("artifacts")
  })
  // Has to come before the items, which need its `cutEntryId`. Its `start` goes to the host value
  // and its `ofComposer` to the composer, so one rewind runs through all three.
  const rewind = useSessionRewind({ projectId, sessionId, composer })
  const items = useSessionItems({
    sessionId,
    conversationKey,
    state,
    knownMessages,
    cutEntryId: rewind.cutEntryId,
    forkBoundaryEntryId: session?.forkedFrom?.entryId
  })
  // The cloud can't shorten what was said yet.
  const isChangeable = session?.currentHostKind === "local" && !readOnly
  // Summarizing asks for more than rewinding does: a live state, no active turn and nothing in the
  // turn queue. With one message queued, `!1` is false and `canSummarize` is off, while
  // `rewind.start` is still offered. A session that is read-only, or whose host is not local, gets
  // neither.
  const host = useSessionThreadHostValue({
    projectId,
    sessionId,
    items,
    session,
    isSettled: state !== null && !state.activeTurn,
    canSummarize:
      isChangeable && state !== null && !state.activeTurn && !state.turnQueue?.items.length,
    rewind: isChangeable ? rewind.start : null,
    composer
  })
  // The host kind is unknown until the session record has come, which may be later than the first
  // items.
  useTrackTodoPlans({
    projectId,
    sessionId,
    hostKind: session?.currentHostKind ?? UNKNOWN_HOST_KIND,
    items
  })
  const comments = useAddComment(sessionId)
  // Recomputed only when `items` is a new array, so the thread gets the same map on renders that
  // change something else.
  const todoListByItemKey = useMemo(() => getShownTodoListByItemKey(items), [items])
  // Items alone count only for a session that is made. Those of an optimistic session don't, so a
  // load failure there still takes the place of the thread.
  const isReadable = state !== null || knownMessages !== null || (isMade && items.length > 0)
  // The error of the subscription goes before that of the query. The query's error counts only
  // while nothing is readable: a failed fetch of the record must not disturb a thread that is
  // already on the page.
  const loadFailure = getSessionLoadFailure(subscriptionError ?? (isReadable ? null : error))
  // Say the live state is there and the failure's reason is "missing": `isGone` is true but
  // `failure` stays undefined, so the thread remains, the line about the gone session shows and
  // the composer goes. With nothing readable, `isSessionGone` decides, and the failure view stands
  // instead of that line.
  const isGone = isReadable ? loadFailure?.reason === "missing" : isSessionGone(loadFailure)
  // What the page has of a session stays readable when that is deleted elsewhere.
  const failure = isReadable ? undefined : loadFailure
  const tryAgain = () =>
    void tryCodeAgain(() => {
      live.refresh()
      // The query is fetched again only if it has failed itself; the subscription is refreshed in
      // either case.
      if (error) void refetch()
    })
  // Something can be read, but the live state has not come yet. An error of the subscription is
  // left out, as that is a failure and not a delay.
  const isBehind = state === null && isReadable && !subscriptionError
  // Both conditions go in as one value. When a reconnect passes straight into being behind, the
  // value stays true, so the wait of 3000 ms is for the two together.
  const isLost = useHasLastedFor(live.isReconnecting || isBehind, UNNOTICED_MS)
  // Both candidates are defined outside this function, so the component type is the same on each
  // render. One made in here would be new each time, and React would mount the whole thread and
  // composer again.
  const Layout = isWithinPage ? WithoutPanels : PanelLayout
  // The composer's container stands outside the failure branch: it stays below a failure view and
  // goes only when the session is gone. For a read-only session the closed notice replaces the end
  // notice, the goal, the reopen dialog and the composer, while waiting helpers and the pending
  // request remain above it.
  return (
    <SessionThreadHostContext value={host}>
      <SessionDock
        projectId={projectId}
        sessionId={sessionId}
        session={session}
        hasFailed={failure !== undefined}
        isWithinPage={isWithinPage}
      >
        {!isWithinPage && (
          <>
            <SessionHeader session={session} hasFailed={failure !== undefined || isGone} />
            <CodePanelSidebarAutoCollapse />
          </>
        )}
        <div className="min-h-0 w-full flex-1">
          <Layout>
            {failure ? (
              <SessionLoadFailureView
                failure={failure}
                isRetrying={isFetching}
                onRetry={tryAgain}
              />
            ) : (
              <SessionThread
                conversationKey={conversationKey}
                readingKey={sessionId}
                items={items}
                todoListByItemKey={todoListByItemKey}
                requestKey={findLastSent(state?.messages ?? knownMessages)}
                earlierHistory={toEarlierHistory(live.earlierMessages)}
                loadingContent={
                  live.isLoadingInitialState &&
                  (session?.lineage ? (
                    <SubagentConversationSkeleton />
                  ) : (
                    <div className="flex justify-center py-8">
                      <SivoLoader size="sm" aria-label={t("loading")} />
                    </div>
                  ))
                }
                endSlot={
                  isLost && (
                    <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))]">
                      <MessageStatus>{t("reconnecting")}</MessageStatus>
                    </div>
                  )
                }
                onEndReached={() => input.current?.focus()}
                onComment={comments.add}
                onSendComment={comments.send}
              />
            )}
            {isGone && !failure && (
              <p role="status" className="pb-4 text-center text-ui-sm text-muted">
                {t("read_only.gone")}
              </p>
            )}
            {!isGone && (
              <ChatInputContainer className="composer-at-end pb-4">
                <WaitingHelpers />
                <PendingRequest taker={taker} />
                {session && readOnly ? (
                  <SessionClosedNotice session={session} readOnly={readOnly} />
                ) : (
                  <>
                    <SessionEndNotice state={state} items={items} />
                    <GoalWithModels
                      sessionId={sessionId}
                      hostKind={session?.currentHostKind ?? UNKNOWN_HOST_KIND}
                    />
                    {session && <ReopenWorkDialog key={sessionId} session={session} />}
                    <SessionComposer
                      ref={composer}
                      projectId={projectId}
                      sessionId={sessionId}
                      taker={taker}
                      rewind={rewind.ofComposer}
                    />
                  </>
                )}
              </ChatInputContainer>
            )}
          </Layout>
        </div>
      </SessionDock>
    </SessionThreadHostContext>
  )
}

/** The composer below it reads the same models. */
const GoalWithModels = (session: Parameters<typeof useSessionModelLabels>[0]) => (
  <SessionGoalBar modelLabels={useSessionModelLabels(session)} />
)

/**
 * Takes the place of `PanelLayout` within another page: a plain column that fills its parent and
 * is the reference for absolutely positioned children.
 */
const WithoutPanels = ({ children }: { readonly children: ReactNode }) => (
  <div className="relative flex size-full flex-col">{children}</div>
)

/** The view goes to what the user has sent on this page. */
const findLastSent = (messages: readonly SessionMessage[] | null): string | null =>
  messages?.findLast(
    ({ deliveryStatus }) => deliveryStatus !== undefined && deliveryStatus !== "error"
  )?.idempotencyKey ?? null

/**
 * The `async` wrapper makes `load` return a promise whatever the session's own `load` returns, and
 * turns an error thrown in it into a rejection.
 */
const toEarlierHistory = ({ hasMore, load }: EarlierMessages): EarlierHistory =>
  hasMore
    ? { status: "available", loadWithinScreen: true, load: async () => load() }
    : { status: "none" }
