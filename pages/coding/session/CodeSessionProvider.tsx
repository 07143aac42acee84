/*
 * Connects one session's subscription with the actions that can be taken in it, and gives both to
 * the components below through two contexts. Each state from the subscription goes two ways: into
 * the actions, which reconcile their sent messages, queue and answers with it, and into the
 * rendered state, where the page's sent messages and answers are laid over it. Changes in those
 * stores also render anew, without waiting for the subscription.
 */
import {
  useEffect,
  useEffectEvent,
  useMemo,
  useState,
  useSyncExternalStore,
  type ReactNode
} from "react"
import { useSession } from "../../service/account/index.ts"
import { useCodeTRPC, useCodeTRPCClient } from "../../service/code-procedures/index.ts"
import { getNextExpiryMs } from "./awaitingResponse.ts"
import type { CodeSessionActions } from "./CodeSessionActions.ts"
import { keptMessages } from "./keptMessages.ts"
import { makeCodeSessionActions } from "./makeCodeSessionActions.ts"
import type { QueueProjection } from "./pendingEnqueues.ts"
import type { RenderedSessionState } from "./SessionSubscriptionController.ts"
import { CodeSessionActionsContext, CodeSessionContext } from "./useCodeSession.ts"
import { useSessionSubscription } from "./useSessionSubscription.ts"
import { useTurnQueue } from "./useTurnQueue.ts"
import { withPageMarks, withSentMessages } from "./withPageMarks.ts"

interface CodeSessionProviderProps {
  readonly sessionId: string
  /** Calls back when the machine has slept or the network is there again. */
  readonly wakeSignal: (onWake: () => void) => () => void
  readonly children: ReactNode
}

/** Follows one session for all that stands in it. Another id is another session, and mounts nothing anew. */
export function CodeSessionProvider({ sessionId, wakeSignal, children }: CodeSessionProviderProps) {
  const live = useSessionSubscription(sessionId, wakeSignal)
  const { controller, sessionState } = live
  const actions = useActionsOf(sessionId)
  const sent = useSyncExternalStore(
    actions.sentMessages.subscribe,
    actions.sentMessages.getSnapshot
  )
  const answers = useSyncExternalStore(actions.answers.subscribe, actions.answers.getSnapshot)
  const turnQueue = useTurnQueue(actions)

  // Takes the state as the subscription gives it, not the marked one below, so that the page's own
  // additions are not held against themselves.
  useFollowedState(actions, sessionState)
  useAwaitingExpiry(actions, sessionState, getNextExpiryMs(sent.awaiting))

  const state = useMemo(
    () => withPageMarks(sessionState, sent, answers),
    [sessionState, sent, answers]
  )
  const knownMessages = useMemo(
    () => live.knownMessages && withSentMessages(live.knownMessages, sent.messages),
    [live.knownMessages, sent]
  )
  return (
    <CodeSessionActionsContext value={actions}>
      <CodeSessionContext
        value={{
          sessionId,
          state,
          knownMessages,
          isLoadingInitialState:
            state === null && knownMessages === null && live.subscriptionError === null,
          isReconnecting: live.isReconnecting,
          subscriptionError: live.subscriptionError,
          refresh: () => controller.refresh("manual-refresh"),
          earlierMessages: live.earlierMessages,
          turnQueue,
          actions,
          sessionDebugStore: live.debugStore
        }}
      >
        {children}
      </CodeSessionContext>
    </CodeSessionActionsContext>
  )
}

/**
 * Keeps the actions in state because they own unsent messages and answers on their way; useMemo
 * does not promise to keep its value.
 */
function useActionsOf(sessionId: string): CodeSessionActions {
  const procedures = useCodeTRPC()
  const client = useCodeTRPCClient()
  const make = () => ({
    sessionId,
    client,
    actions: makeCodeSessionActions(sessionId, procedures, client)
  })
  const [made, setMade] = useState(make)
  const isCurrent = made.sessionId === sessionId && made.client === client
  const { actions } = isCurrent ? made : make()
  // Setting state while rendering makes React render again at once. The new actions are already
  // used in this pass, so the old session's are not handed on under the new id.
  if (!isCurrent) setMade({ sessionId, client, actions })

  const account = useSession()?.session
  const store = account && keptMessages(account)
  useEffect(() => {
    // Waits until the account is known, and runs again when the actions or the store are others.
    if (store) actions.open(store)
  }, [actions, store])
  return actions
}

function useFollowedState(actions: CodeSessionActions, state: RenderedSessionState | null): void {
  useEffect(() => {
    if (state) actions.reconcile(toProjection(state))
  }, [actions, state])
}

/** A message that nobody answers does not wait for ever. */
function useAwaitingExpiry(
  actions: CodeSessionActions,
  state: RenderedSessionState | null,
  expiryMs: number | null
): void {
  // Reads the latest state and actions when the timer fires, so new states need not restart the
  // timer.
  const expire = useEffectEvent((now: number) => {
    if (state) actions.sentMessages.reconcile(toProjection(state), now)
  })
  useEffect(() => {
    if (expiryMs === null) return undefined
    // Passes the due time, not the clock, so the expiry is judged at exactly that moment. Due at
    // 5000 with the clock at 7000, the delay is max(0, -2000) = 0 and expire gets 5000.
    const timer = setTimeout(() => expire(expiryMs), Math.max(0, expiryMs - Date.now()))
    return () => clearTimeout(timer)
  }, [expiryMs])
}

/**
 * A state without a queue counts as an empty one that is not paused.
 */
const toProjection = ({
  activeTurn,
  turnQueue,
  messages,
  status
}: RenderedSessionState): QueueProjection => ({
  activeTurn,
  authoritativeQueueItems: turnQueue?.items ?? [],
  messages,
  status,
  turnQueuePaused: turnQueue?.paused ?? false
})
