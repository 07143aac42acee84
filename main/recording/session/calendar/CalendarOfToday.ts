import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import {
  toCalendarPromptSnapshot,
  type CalendarEvent,
  type CalendarPromptSnapshot
} from "#shared/records/meetings/calendarEvent.ts"
import type { CalendarSpan } from "#shared/service/meetingNotes.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { toDesktopApiError, withOperationTimeout } from "../../unsaved-meetings/index.ts"
import {
  listCandidateCalendarEvents,
  selectCandidateCalendarEvent,
  type CallingApp
} from "./selectCandidateCalendarEvent.ts"

const MINUTE_MS = 60_000
const FRESH_MS = 2 * MINUTE_MS
/** Meetings get moved, but an old calendar still tells more than none. */
const SERVED_MS = 30 * MINUTE_MS
const CALENDAR_CANDIDATE = { FETCH_TIMEOUT_MS: 3000, TRANSIENT_BACKOFF_MS: MINUTE_MS } as const
/** Who has no calendar connected won't have one soon. */
const REFUSED_BACKOFF_MS = 15 * MINUTE_MS

const log = getLogger("recording")

type ListEvents = (span: CalendarSpan) => Promise<{ readonly events: readonly CalendarEvent[] }>

/** Today's events of whoever is signed in, as the service knew them last. */
export class CalendarOfToday {
  readonly #listEvents: ListEvents
  readonly #recordedCalendarEventIds = new Set<string>()
  #cached: { readonly events: readonly CalendarEvent[]; readonly fetchedAt: number } | null = null
  /** Another one for each account: what was asked for the last one counts no more. */
  #epoch = 0
  #retryNotBefore = 0
  #refreshing: Promise<void> | null = null

  constructor(listEvents: ListEvents) {
    this.#listEvents = listEvents
  }

  clearCalendarEventsCache(): void {
    this.#epoch += 1
    this.#cached = null
    this.#retryNotBefore = 0
    this.#refreshing = null
  }

  noteRecorded({ calendarEventId }: Pick<CalendarEvent, "calendarEventId">): void {
    this.#recordedCalendarEventIds.add(calendarEventId)
  }

  /** Never fails. Empty while nothing is known. */
  async readEvents(): Promise<readonly CalendarEvent[]> {
    await this.#refreshIfNeeded()
    return this.#readCache()
  }

  async resolveCandidateCalendarEvent(
    meetingApp: CallingApp | null
  ): Promise<CalendarPromptSnapshot | null> {
    const refreshing = this.#refreshIfNeeded()
    try {
      await withOperationTimeout({
        operation: () => refreshing,
        timeoutMs: CALENDAR_CANDIDATE.FETCH_TIMEOUT_MS,
        timeoutMessage: "Timed out fetching calendar events"
      })
    } catch (error) {
      log.warn("Could not refresh calendar events before start", { error })
      this.#retryNotBefore = Date.now() + CALENDAR_CANDIDATE.TRANSIENT_BACKOFF_MS
      // It goes on, and fills the cache when it is answered.
      this.#refreshing = null
    }
    const event = selectCandidateCalendarEvent({
      events: this.#readCache(),
      now: new Date(),
      meetingApp,
      recordedCalendarEventIds: this.#recordedCalendarEventIds
    })
    return event && toCalendarPromptSnapshot(event)
  }

  /** As the calendar was known last. */
  listCandidates(meetingApp: CallingApp): readonly CalendarPromptSnapshot[] {
    const events = this.#readCache()
    return listCandidateCalendarEvents({ events, now: new Date(), meetingApp }).map(
      toCalendarPromptSnapshot
    )
  }

  #readCache(): readonly CalendarEvent[] {
    const isServed = this.#cached !== null && Date.now() - this.#cached.fetchedAt < SERVED_MS
    return isServed ? this.#cached!.events : []
  }

  async #refreshIfNeeded(): Promise<void> {
    const now = Date.now()
    const isFresh = this.#cached !== null && now - this.#cached.fetchedAt < FRESH_MS
    if (isFresh || now < this.#retryNotBefore) return
    this.#refreshing ??= this.#fetchTodayCalendarEvents()
    await this.#refreshing
  }

  async #fetchTodayCalendarEvents(): Promise<void> {
    const epoch = this.#epoch
    try {
      const { events } = await this.#listEvents({
        startDate: new Date(new Date().setHours(0, 0, 0, 0)).toISOString(),
        endDate: new Date(new Date().setHours(23, 59, 59, 999)).toISOString()
      })
      if (epoch === this.#epoch) this.#cached = { events, fetchedAt: Date.now() }
    } catch (error) {
      if (epoch !== this.#epoch) return
      const { code } = toDesktopApiError(error)
      log.warn("Could not fetch today's calendar events", { code })
      const status = getErrorHttpStatus(error)
      const isRefused = status !== null && status >= 400 && status < 500 && status !== 429
      const backoffMs = isRefused ? REFUSED_BACKOFF_MS : CALENDAR_CANDIDATE.TRANSIENT_BACKOFF_MS
      this.#retryNotBefore = Date.now() + backoffMs
    } finally {
      if (epoch === this.#epoch) this.#refreshing = null
    }
  }
}
