import { useInfiniteQuery } from "@tanstack/react-query"
import { useEffect, useSyncExternalStore } from "react"
import { useCodeTRPC, useCodeTRPCClient } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import type { MessageHistory } from "../session-records/index.ts"
import { selectFlatSessionMessages, isOptimisticSessionId } from "../session-records/index.ts"
import { forgetFollowedSession, getFollowedSession } from "./followedSessions.ts"
import { sessionMessagesInfiniteQueryOptions } from "./reads/sessionReads.ts"

/** The way to what was said before the messages that are shown. */
export interface EarlierMessages {
  readonly hasMore: boolean
  readonly isLoading: boolean
  /** Why the last ones could not be read. Null when they could. */
  readonly error: unknown
  readonly load: () => void
}

/** Follows a session for as long as the component is there. One that is being made has nothing to tell. */
export function useSessionSubscription(
  sessionId: string,
  wakeSignal: (onWake: () => void) => () => void
) {
  const client = useCodeTRPCClient()
  const followed = getFollowedSession(sessionId)
  const { controller, debugStore } = followed
  const isEnabled = !isOptimisticSessionId(sessionId)

  useEffect(() => {
    if (!isEnabled) return undefined
    return followed.hold(
      (input, callbacks) => client.sessions.events.subscribe(input, callbacks),
      () => forgetFollowedSession(followed)
    )
  }, [client, followed, isEnabled])
  useEffect(() => wakeSignal(() => controller.resubscribeNow()), [controller, wakeSignal])

  const history = useInfiniteQuery(
    {
      ...sessionMessagesInfiniteQueryOptions(useCodeTRPC(), sessionId),
      enabled: isEnabled,
      // The stream tells what is new, and a long history is many reads.
      refetchOnWindowFocus: false,
      refetchOnReconnect: false
    },
    queryClient
  )
  const messages = selectFlatSessionMessages(history.data as MessageHistory | undefined)
  useEffect(() => {
    if (messages) controller.setHistoricalMessages(messages)
  }, [controller, messages])

  const snapshot = useSyncExternalStore(followed.subscribePerFrame, controller.getSnapshot)
  const earlierMessages: EarlierMessages = {
    hasMore: history.hasNextPage,
    isLoading: history.isFetchingNextPage,
    error: history.error,
    load: () =>
      void (history.data ? history.fetchNextPage({ cancelRefetch: false }) : history.refetch())
  }
  const knownMessages = messages && messages.length > 0 ? messages : null
  return { ...snapshot, controller, debugStore, earlierMessages, knownMessages }
}
