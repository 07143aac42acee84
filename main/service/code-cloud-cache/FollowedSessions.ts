import type { Operation, OperationResultObservable } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable } from "@trpc/server/observable"
import { Effect, Predicate } from "effect"
import { askCloud } from "./askCloud.ts"
import type { CodeCloudCache } from "./CodeCloudCache.ts"
import { refreshSession, type ReadSession } from "./refreshSession.ts"
import type { NextLink } from "./reportingCloud.ts"

interface FollowedSession extends ReadSession {
  messagePages: readonly Operation[]
  followers: number
  /** How many changes were heard of, and how many of them the stored answers have. */
  changes: number
  storedChanges: number
  /** The cache's request stamp at the last change, as the account may be another one at the refresh. */
  stamp: number
  isRefreshing: boolean
}

/** A session that tells nothing for so long has probably come to rest. */
const REST = "3 seconds"
/** Who reads a session's messages may follow it soon. */
const FOLLOW_DELAY = "1 minute"

/** The sessions that somebody has open. Their stored answers follow what the cloud tells of them. */
export class FollowedSessions {
  readonly #sessions = new Map<string, FollowedSession>()

  /** Notes how messages were read, to read them anew when their session has changed. */
  noteRead(op: Operation, cache: CodeCloudCache): void {
    const id = sessionIdOf(op)
    if (op.path !== "sessions.messages" || id === null) return
    const session = this.#get(id)
    const isLaterPage = Predicate.hasProperty(op.input, "cursor") && Boolean(op.input.cursor)
    session.messagePages = isLaterPage ? [...session.messagePages, op] : [op]
    if (session.followers > 0) return
    const forget = Effect.sync(() => this.#forgetIdle(id))
    cache.runInBackground(Effect.delay(forget, FOLLOW_DELAY))
  }

  /** Passes a subscription on, and hears from it when a session has changed. */
  follow(
    op: Operation,
    next: NextLink,
    cache: CodeCloudCache
  ): OperationResultObservable<AnyRouter, unknown> {
    const id = sessionIdOf(op)
    if (id === null) return next(op)
    return observable((observer) => {
      const session = this.#get(id)
      session.followers++
      const refresh = Effect.suspend(() => {
        const { stamp } = session
        return refreshSession(session, op, (query) => askCloud(query, next, cache, stamp))
      })
      // Unless it goes on from an earlier one, a subscription begins with how things are.
      let isChange = Predicate.hasProperty(op.input, "lastEventId")
      const subscription = next(op).subscribe({
        next: (answer) => {
          if ("data" in answer.result) {
            if (isChange) this.#noteChange(session, refresh, cache)
            isChange = true
          }
          observer.next(answer)
        },
        error: (error) => observer.error(error),
        complete: () => observer.complete()
      })
      return () => {
        subscription.unsubscribe()
        session.followers--
        this.#forgetIdle(id)
      }
    })
  }

  #noteChange(session: FollowedSession, refresh: Effect.Effect<void>, cache: CodeCloudCache): void {
    session.changes++
    session.stamp = cache.requestStamp()
    if (session.isRefreshing) return
    session.isRefreshing = true
    const refreshAtRest = Effect.gen(function* () {
      while (session.storedChanges < session.changes) {
        const { changes } = session
        yield* Effect.sleep(REST)
        if (changes < session.changes) continue
        yield* refresh
        session.storedChanges = changes
      }
    })
    const end = Effect.sync(() => {
      session.isRefreshing = false
      this.#forgetIdle(session.id)
    })
    cache.runInBackground(Effect.ensuring(refreshAtRest, end))
  }

  #get(id: string): FollowedSession {
    const known = this.#sessions.get(id)
    if (known) return known
    const session = {
      id,
      messagePages: [],
      followers: 0,
      changes: 0,
      storedChanges: 0,
      stamp: 0,
      isRefreshing: false
    }
    this.#sessions.set(id, session)
    return session
  }

  #forgetIdle(id: string): void {
    const session = this.#sessions.get(id)
    if (session?.followers === 0 && !session.isRefreshing) this.#sessions.delete(id)
  }
}

const sessionIdOf = ({ input }: Operation): string | null =>
  Predicate.hasProperty(input, "sessionId") && typeof input.sessionId === "string"
    ? input.sessionId
    : null
