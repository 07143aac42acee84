/*
 * Builds the actions of one session's page by wiring them to the service's procedures, the
 * followed session, the kept sent messages and the session cache. Messages are read afresh from
 * the followed session at each call, while work and answers are reported back into the shared
 * query client. Editing a queued message goes through a subscription instead of a plain call, as
 * the hold lasts while that stays open.
 */
import type { QueueItem } from "#shared/service/code/messages.ts"
import type { CodeProcedures, useCodeTRPCClient } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import {
  bumpAndActivateSessionCacheWithRollback,
  bumpSessionCacheAfterAcceptedInteraction,
  rollbackSessionCacheUpdate
} from "../session-records/index.ts"
import { CodeSessionActions, type CodeSessionActionsOptions } from "./CodeSessionActions.ts"
import { getFollowedSession } from "./followedSessions.ts"
import { getSentMessages } from "./SentMessages.ts"
import { createTurnCalls } from "./turnCalls.ts"

type Client = ReturnType<typeof useCodeTRPCClient>

export function makeCodeSessionActions(
  sessionId: string,
  procedures: CodeProcedures,
  client: Client
): CodeSessionActions {
  const followed = () => getFollowedSession(sessionId).controller
  return new CodeSessionActions({
    sessionId,
    calls: createTurnCalls(procedures),
    sentMessages: getSentMessages(sessionId),
    getMessages: () => followed().getSnapshot().sessionState?.messages ?? [],
    holdQueuedMessage: (input, signal) => holdQueuedMessage(client, input, signal),
    // The cache is bumped at once, and the returned function undoes just that bump with the update
    // it closed over.
    onWork() {
      const update = bumpAndActivateSessionCacheWithRollback(queryClient, sessionId)
      return () => rollbackSessionCacheUpdate(queryClient, update)
    },
    onAnswered: () => void bumpSessionCacheAfterAcceptedInteraction(queryClient, sessionId)
  })
}

/** The message waits for as long as somebody listens. */
function holdQueuedMessage(
  client: Client,
  input: Parameters<CodeSessionActionsOptions["holdQueuedMessage"]>[0],
  signal: AbortSignal
): Promise<QueueItem> {
  const { promise, resolve, reject } = Promise.withResolvers<QueueItem>()
  // A signal that has already aborted fires no event, so without this check the subscription would
  // open and stay open.
  signal.throwIfAborted()
  const subscription = client.sessions.startQueuedMessageEdit.subscribe(input, {
    onData: ({ data }) => resolve(data),
    onError: reject,
    onComplete: () => reject(new Error("The queued message can't be changed any more"))
  })
  // The first data settles the promise but leaves the subscription open, so the abort is also what
  // ends a hold that succeeded. The reject then does nothing.
  signal.addEventListener("abort", () => {
    subscription.unsubscribe()
    reject(signal.reason as Error)
  })
  return promise
}
