/*
 * Shares one event stream per session among the places on the page that show it. The first hold
 * opens the stream and feeds a controller, whose callbacks move messages into the query cache or
 * mark queries as outdated. The last release ends the stream, leaves the live messages in the
 * cache and destroys the controller. The map gives out the same object per session id until it is
 * told to forget it.
 */
import type { QueryClient } from "@tanstack/react-query"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { captureMessage } from "../../base/telemetry/index.ts"
import { USER_SESSION_QUERY_KEY } from "../../service/account/index.ts"
import { codeTrpcKeys } from "../../service/code-procedures/index.ts"
import { queryClient } from "../../service/query/index.ts"
import {
  dropSessionMessagesInHistoryCut,
  retainLiveSessionMessagesInCache
} from "../session-records/index.ts"
import { followSessionEvents, type OpenSessionStream } from "./followSessionEvents.ts"
import { MessageMaterializer } from "./MessageMaterializer.ts"
import { SessionDebugStore } from "./SessionDebugStore.ts"
import { SessionSubscriptionController } from "./SessionSubscriptionController.ts"
import { subscribePerFrame } from "./subscribePerFrame.ts"

/** A session that is open somewhere on the page. However many places show it, it has one stream. */
export class FollowedSession {
  readonly controller: SessionSubscriptionController
  readonly debugStore: SessionDebugStore
  /** For what draws the session: events come faster than frames. */
  readonly subscribePerFrame: SessionSubscriptionController["subscribe"]
  readonly #queryClient: QueryClient
  #holders = 0
  #stop: (() => void) | null = null

  constructor(sessionId: string, queryClient: QueryClient) {
    this.#queryClient = queryClient
    this.debugStore = new SessionDebugStore(sessionId)
    this.controller = new SessionSubscriptionController({
      sessionId,
      materializer: new MessageMaterializer(),
      debugStore: this.debugStore,
      onUnauthorizedResponse: () => this.#readAgain({ queryKey: USER_SESSION_QUERY_KEY }),
      onReportAlert: ({ reason, resumeFromId, hasConnectedOnce, error }) =>
        captureMessage(`Session subscription: ${reason}`, {
          level: "error",
          extra: { resumeFromId, hasConnectedOnce, message: String(error) }
        }),
      // A cut reaches the cached pages as well, so that turns which are gone do not come back from
      // there.
      onHistoryCut: (cut) => dropSessionMessagesInHistoryCut(queryClient, sessionId, cut),
      onMessagesReleased: (messages) =>
        retainLiveSessionMessagesInCache(queryClient, sessionId, messages),
      onHistoryOutdated: () =>
        this.#readAgain(codeTrpcKeys.sessions.messages.infiniteQueryFilter({ sessionId }))
    })
    this.subscribePerFrame = subscribePerFrame(this.controller.subscribe)
  }

  /** Follows the session until nobody holds it any more. */
  hold(open: OpenSessionStream, onLeft: () => void = () => {}): () => void {
    this.#holders++
    // Only the first holder's open is used. Later holders join the stream that already runs.
    this.#stop ??= this.#follow(open)
    let isHeld = true
    return () => {
      // Calling the release twice must not count down twice, or another holder would lose the
      // stream.
      if (!isHeld) return
      isHeld = false
      this.#holders--
      // A page that is only drawn anew takes it up again at once.
      setTimeout(() => {
        // When two holders let go in the same tick, the first timer ends the stream and the second
        // finds #stop empty. So the end runs once, and only one of the two onLeft functions is
        // called.
        if (this.#holders > 0 || !this.#stop) return
        this.#end()
        onLeft()
      })
    }
  }

  #follow(open: OpenSessionStream): () => void {
    const { controller, debugStore } = this
    const onNotFound = () => this.#forgetMissing()
    const stopFollowing = followSessionEvents({ controller, debugStore, open, onNotFound })
    // A session that had come to its end goes on when somebody asks it something.
    const stopListening = this.#queryClient.getMutationCache().subscribe((event) => {
      // Any mutation that succeeds with this sessionId among its variables counts, whatever it has
      // changed.
      if (event.type !== "updated" || event.action.type !== "success") return
      const variables: unknown = event.mutation.state.variables
      if (isRecord(variables) && variables["sessionId"] === controller.sessionId) {
        controller.followAgain()
      }
    })
    return () => {
      stopFollowing()
      stopListening()
    }
  }

  #end(): void {
    this.#stop?.()
    this.#stop = null
    // Whoever comes back reads on at once.
    const { sessionState } = this.controller.getSnapshot()
    retainLiveSessionMessagesInCache(
      this.#queryClient,
      this.controller.sessionId,
      sessionState?.messages ?? []
    )
    this.controller.destroy()
  }

  /**
   * The session's own query, the lists and the count may all still tell of it, so each is read
   * again.
   */
  #forgetMissing(): void {
    const { sessions, projects } = codeTrpcKeys
    this.#readAgain(sessions.byId.queryFilter({ id: this.controller.sessionId }))
    this.#readAgain(sessions.list.pathFilter())
    this.#readAgain(sessions.count.pathFilter())
    this.#readAgain(projects.list.pathFilter())
  }

  #readAgain(filter: Parameters<QueryClient["invalidateQueries"]>[0]): void {
    // Nobody waits for this: matching queries become stale, and those in use are fetched again in
    // the background.
    void this.#queryClient.invalidateQueries(filter)
  }
}

const followedSessions = new Map<string, FollowedSession>()

export function getFollowedSession(sessionId: string): FollowedSession {
  const known = followedSessions.get(sessionId)
  if (known) return known
  const followed = new FollowedSession(sessionId, queryClient)
  followedSessions.set(sessionId, followed)
  return followed
}

/**
 * Until this is called, getFollowedSession gives the same object, even when its stream has ended
 * and its controller is destroyed.
 */
export function forgetFollowedSession({ controller }: FollowedSession): void {
  followedSessions.delete(controller.sessionId)
}
