/*
 * Streams one session's state or the news of all sessions to a listener until it is gone. Both
 * generators send what there is, remember the id of the last event, and sleep in `#wait` until a
 * signal or the clock wakes them. Their event listeners are taken off in `finally`, however the
 * stream ends.
 */
import type { Notification } from "#shared/service/code/notifications.ts"
import type { Clock } from "../../base/Clock.ts"
import { refusal } from "../refuse.ts"
import type { CodeSessions } from "./CodeSessions.ts"
import type { SessionEvent } from "./SessionTimeline.ts"

/** Timers take no longer time. */
const longestWaitMs = 60 * 60 * 1000

type LastEventId = string | null | undefined

/** Tells whoever listens what happens in one person's sessions. */
export class Followers {
  readonly #sessions: CodeSessions
  readonly #clock: Clock
  readonly #settle: () => void

  constructor(sessions: CodeSessions, clock: Clock, settle: () => void) {
    this.#sessions = sessions
    this.#clock = clock
    this.#settle = settle
  }

  /** A session's whole state, or what came after an event, and then each change when it comes. */
  async *follow(
    id: string,
    lastEventId: LastEventId,
    gone: AbortSignal
  ): AsyncGenerator<SessionEvent> {
    let changed = new AbortController()
    // Reads the variable when called, so it aborts the controller in use at that time. A change
    // during a `yield` is thus still noted when the wait begins.
    const change = (): void => changed.abort()
    this.#sessions.changes.on(id, change)
    try {
      let timeline = this.#sessions.open(id)
      let seen = lastEventId
      while (!gone.aborted) {
        const now = this.#clock.now()
        // With "4" seen and version 6 reached, this gives changes 5 and 6 under the id "6".
        const event = seen ? timeline.since(seen, now) : timeline.wholeAt(now)
        if (event === null) {
          throw refusal("BAD_REQUEST", "cursor_gone", "Too much has happened since. Begin anew.")
        }
        if (event) yield event
        seen = event?.id ?? seen
        await this.#wait(timeline.nextAfter(now), changed.signal, gone)
        // If only time has passed, the same timeline yields the next steps of its plan. It has to
        // be opened anew only after a stored change.
        if (!changed.signal.aborted) continue
        changed = new AbortController()
        timeline = this.#sessions.open(id)
      }
    } finally {
      this.#sessions.changes.off(id, change)
    }
  }

  /** What happens in all sessions, from that event or from now on. */
  async *followNews(
    lastEventId: LastEventId,
    gone: AbortSignal
  ): AsyncGenerator<{ readonly id: string; readonly data: Notification }> {
    const { news } = this.#sessions
    let arrived = new AbortController()
    const arrive = (): void => arrived.abort()
    news.arrivals.on("more", arrive)
    try {
      let seen = lastEventId || news.latestId
      while (!gone.aborted) {
        // Renewed before reading: news published while the loop yields then aborts this controller
        // and cuts the next wait short.
        arrived = new AbortController()
        for (const data of news.since(seen, this.#clock.now())) {
          yield { id: data.id, data }
          seen = data.id
        }
        await this.#wait(undefined, arrived.signal, gone)
      }
    } finally {
      news.arrivals.off("more", arrive)
    }
  }

  /** Until something changes, at that time or by somebody's hand. */
  async #wait(time: number | undefined, changed: AbortSignal, gone: AbortSignal): Promise<void> {
    // `dueAt` is Infinity when no session is going to change by itself, and then the wait lasts an
    // hour at most.
    const latest = Math.min(this.#sessions.dueAt, this.#clock.now() + longestWaitMs)
    const either = AbortSignal.any([changed, gone])
    await this.#clock.until(Math.min(time ?? latest, latest), either).catch(() => {})
    if (!gone.aborted) this.#settle()
  }
}
