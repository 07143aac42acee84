/*
 * Polls today's calendar and offers to record a meeting around its start. Each poll asks whether a
 * prompt is allowed, reads the events, lets `selectEventToPrompt` choose one and shows it; a shown
 * event is remembered by its id and not offered again. The shown event's snapshot lies in the
 * shared `promptState`, where the accept and dismiss handlers find it. The poller must be started
 * first, and its timer also tells a poll under way whether it was stopped.
 */
import {
  hasDeclined,
  toCalendarPromptSnapshot,
  type CalendarEvent,
  type CalendarPromptSnapshot
} from "#shared/records/meetings/calendarEvent.ts"
import {
  isMeetingRelevantCalendarEvent,
  parseEventTime
} from "#shared/records/meetings/calendarEventRules.ts"
import { findMeetingProvider, isMeetingLink } from "#shared/records/meetings/meetingProviders.ts"
import { withGoogleMeetAccount } from "#shared/records/meetings/withGoogleMeetAccount.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { CalendarOfToday } from "../calendar/CalendarOfToday.ts"
import type { PromptHost } from "./PromptHost.ts"

/**
 * The lead spans three poll intervals, so an event known in time is normally seen before it starts
 * and not only after.
 */
const PRE_MEETING_PROMPT = { LEAD_MS: 60_000, POLL_INTERVAL_MS: 20_000 } as const
/** Who comes five minutes late may still want to record. */
const ELIGIBLE_AFTER_START_MS = 300_000

const log = getLogger("recording")

interface CalendarPromptHost extends PromptHost {
  readonly calendar: Pick<CalendarOfToday, "readEvents">
  readonly isOnboarded: () => boolean
  readonly isDesktopRecordingEnabled: () => boolean
  readonly isPreMeetingPromptEnabled: () => boolean
  readonly openLink: (url: string) => Promise<void>
}

/** Offers to record when a meeting begins that stands in the calendar. */
export class CalendarPrompts {
  readonly #host: CalendarPromptHost
  /**
   * Filled only once a prompt was really shown, and emptied when the account changes.
   */
  readonly #promptedEventIds = new Set<string>()
  /**
   * Doubles as the sign that the poller runs, so it has to be unset whenever the interval is
   * cleared.
   */
  #timer: NodeJS.Timeout | undefined

  constructor(host: CalendarPromptHost) {
    this.#host = host
  }

  startCalendarPromptPoller(): void {
    const { isOnboarded, isDesktopRecordingEnabled, isPreMeetingPromptEnabled } = this.#host
    // The first obstacle that applies is the one logged. A running timer counts as one, so a
    // second start adds no second interval.
    const obstacle = !isOnboarded()
      ? "Onboarding not complete, skipping"
      : !isDesktopRecordingEnabled()
        ? "desktopRecordingEnabled disabled, skipping"
        : !isPreMeetingPromptEnabled()
          ? "Pre-meeting prompt disabled, skipping"
          : this.#timer
            ? "Already running"
            : null
    if (obstacle) {
      log.debug(obstacle)
      return
    }
    log.info("Starting pre-meeting prompt poller")
    this.#timer = setInterval(() => void this.#poll(), PRE_MEETING_PROMPT.POLL_INTERVAL_MS)
    // The interval fires only after its first 20 seconds, so one poll runs at once.
    void this.#poll()
  }

  stopCalendarPromptPoller(): void {
    clearInterval(this.#timer)
    this.#timer = undefined
    // The prompt state is shared with other triggers. A prompt that the calendar didn't bring
    // stays where it is.
    if (this.#host.promptState.visible?.activeTrigger !== "calendar") return
    this.#host.promptState.clearPromptState()
    this.#host.concealRecordingWindow()
  }

  /** Another account has other meetings, of which the last one's tell nothing. */
  forgetAccount(): void {
    this.stopCalendarPromptPoller()
    this.#promptedEventIds.clear()
  }

  async onCalendarPromptStart(): Promise<void> {
    const { promptState, startRecording, openLink } = this.#host
    // Read before `clearPromptState` below, as the snapshot is held by the visible prompt.
    const snapshot = promptState.visible?.pendingCalendarSnapshot ?? null
    log.info("User started recording from pre-meeting prompt", {
      calendarEventId: snapshot?.calendarEventId
    })
    promptState.noteStartTrigger("calendar")
    promptState.clearPromptState()
    if (!snapshot) log.warn("Calendar prompt accept had no stashed snapshot")
    // Not awaited yet, so the meeting link opens while the recording starts. A link that fails to
    // open is only logged; a failed start still reaches the caller through the await at the end.
    const starting = startRecording("recorder_window", snapshot ? { calendarEvent: snapshot } : {})
    const { meetingUrl = null, selfEmail = null } = snapshot ?? {}
    if (meetingUrl && isMeetingLink(meetingUrl)) {
      try {
        await openLink(withGoogleMeetAccount(meetingUrl, selfEmail))
      } catch (error) {
        log.warn("Could not open the meeting link", { error })
      }
    }
    await starting
  }

  onCalendarPromptDismiss(reason: "user" | "timeout" = "user"): void {
    const { promptState, track, startDismissalCooldown, concealRecordingWindow } = this.#host
    const calendarEventId = promptState.visible?.pendingCalendarSnapshot?.calendarEventId
    log.info("User dismissed pre-meeting prompt", { calendarEventId, reason })
    track("meeting.recording.dismiss", { trigger: "calendar", reason })
    promptState.clearPromptState()
    startDismissalCooldown()
    concealRecordingWindow()
  }

  async #poll(): Promise<void> {
    const { calendar, canPrompt } = this.#host
    // Spares the calendar a read when no prompt could be shown anyway. It is asked again after the
    // read, since the answer can change meanwhile.
    if (!canPrompt()) return
    const events = await calendar.readEvents()
    // Somebody may have begun to record meanwhile, or signed out.
    if (!this.#timer || !canPrompt()) return
    const promptedEventIds = this.#promptedEventIds
    const event = selectEventToPrompt({ events, now: new Date(), promptedEventIds })
    // Without room for it, the next poll asks again.
    if (event && this.#showCalendarPrompt(toCalendarPromptSnapshot(event))) {
      promptedEventIds.add(event.calendarEventId)
    }
  }

  /**
   * Returns whether the prompt got its place. State and tracking are touched only after that, so a
   * refused prompt leaves no trace and its event stays open for the next poll.
   */
  #showCalendarPrompt(snapshot: CalendarPromptSnapshot): boolean {
    const { promptState, track, showPrompt } = this.#host
    const { calendarEventId, provider, title, meetingUrl } = snapshot
    const isShown = showPrompt({
      trigger: "calendar",
      meeting: { title: title ?? "", meetingProvider: findMeetingProvider(meetingUrl) }
    })
    if (!isShown) return false
    promptState.markCalendarPromptVisible({ snapshot })
    log.info("Showing pre-meeting prompt", { calendarEventId })
    track("meeting.recording.autodetect", { trigger: "calendar", provider })
    return true
  }
}

/** The earliest one that begins now. */
export function selectEventToPrompt({
  events,
  now,
  promptedEventIds
}: {
  readonly events: readonly CalendarEvent[]
  readonly now: Date
  readonly promptedEventIds: ReadonlySet<string>
}): CalendarEvent | null {
  const [first] = events
    .flatMap((event) => {
      // An event whose start can't be read gives null and is left out, as its distance from now
      // can't be told.
      const startMs = parseEventTime(event.startTime)
      const isOffered =
        isMeetingRelevantCalendarEvent(event) &&
        Boolean(event.meetingUrl) &&
        !hasDeclined(event) &&
        !promptedEventIds.has(event.calendarEventId)
      return isOffered && startMs !== null ? [{ event, startMs }] : []
    })
    .filter(({ startMs }) => {
      // Positive before the start and negative after it. For a start at 10:00 the event is
      // eligible from 9:59:00 (60,000) to 10:05:00 (-300,000), both included; at 10:05:01 it is
      // -301,000 and drops out.
      const untilStartMs = startMs - now.getTime()
      return untilStartMs <= PRE_MEETING_PROMPT.LEAD_MS && untilStartMs >= -ELIGIBLE_AFTER_START_MS
    })
    .toSorted((a, b) => a.startMs - b.startMs)
  // Null where no event is left. With several in the window, the others wait for a later poll.
  return first?.event ?? null
}
