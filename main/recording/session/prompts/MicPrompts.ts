/*
 * Follows which programs use the microphone and offers to record when a meeting app joins them. An
 * app first waits in `#delayed`; when its timer fires, the calendar is asked what the call can be,
 * and the prompt moves to `#shown`. Accepting, dismissing, muting or the app letting go of the
 * microphone empties these again. Each report is compared with the one before, which also yields
 * the signals that the microphone went quiet or came back.
 */
import { randomUUID } from "node:crypto"
import type { MicApp } from "#shared/desktop/recording/audioHelper.ts"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import { findMeetingProvider } from "#shared/records/meetings/meetingProviders.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { AppIcons } from "../../../desktop/app-icons/index.ts"
import {
  compareMicApps,
  type MeetingApp,
  type MeetingAppOnMic,
  type MicMonitor
} from "../../sound-capture/index.ts"
import type { CalendarOfToday } from "../calendar/CalendarOfToday.ts"
import { isEventOfApp } from "../calendar/selectCandidateCalendarEvent.ts"
import { toCallingApp } from "../calendar/toCallingApp.ts"
import type { MutedApps } from "./MutedApps.ts"
import type { PromptHost } from "./PromptHost.ts"

/** Programs try the microphone for a moment before anybody is called. */
const PROMPT_DELAY_MS = 2000
/** Who doesn't want this call recorded may want the next one. */
const DISMISSAL_PAUSE_MS = 10 * 60_000

const log = getLogger("recording")

export type MicDismissal = "user" | "timeout" | "mute"

interface MicPromptHost extends PromptHost {
  readonly micMonitor: Pick<MicMonitor, "follow">
  readonly calendar: Pick<CalendarOfToday, "listCandidates" | "resolveCandidateCalendarEvent">
  readonly appIcons: AppIcons
  readonly mutedApps: MutedApps
  /** Every program has let go of the microphone. */
  readonly onMicQuiet: () => void
  readonly onMicReturn: () => void
}

interface ShownPrompt {
  readonly app: MeetingApp
  readonly meetingId: string
  /** What the call can be. */
  readonly candidates: readonly CalendarPromptSnapshot[]
}

/** Offers to record when a meeting app begins to listen, and tells when nobody listens any more. */
export class MicPrompts {
  readonly #host: MicPromptHost
  /**
   * The time in epoch milliseconds until which an app, by its key, brings no prompt. Kept in
   * memory only, unlike the muted apps.
   */
  readonly #pausedUntil = new Map<string, number>()
  #unfollow: (() => void) | null = null
  /**
   * Null until the first report after a start, so the comparison can tell "nothing known yet" from
   * "no apps".
   */
  #previousApps: readonly MicApp[] | null = null
  /**
   * The app that waits for its prompt. `#prompt` compares this object by identity, so each wait
   * needs a new one.
   */
  #delayed: { readonly app: MeetingApp; readonly timer: NodeJS.Timeout } | null = null
  #shown: ShownPrompt | null = null

  constructor(host: MicPromptHost) {
    this.#host = host
  }

  startMicDetector(): void {
    // A second start keeps the subscription there is and doesn't follow twice.
    this.#unfollow ??= this.#host.micMonitor.follow(({ apps }) => this.#handleApps(apps))
  }

  stopMicDetector(): void {
    if (!this.#unfollow) return
    this.#unfollow()
    this.#unfollow = null
    // Forgotten so that a later start isn't compared with apps from before the stop.
    this.#previousApps = null
    this.#withdraw()
    log.debug("Stopped")
  }

  /** `calendarEventId` tells which one of several meetings it is. */
  async onPromptStart(calendarEventId: string | null = null): Promise<void> {
    const { promptState, startRecording } = this.#host
    const { app, candidates = [] } = this.#shown ?? {}
    // The user's choice among the candidates comes first. Without an id, or with one that isn't
    // among them, the event that the prompt was shown with is used, if there was one. It must be
    // read before the prompt state is cleared.
    const snapshot =
      candidates.find((candidate) => candidate.calendarEventId === calendarEventId) ??
      promptState.visible?.pendingCalendarSnapshot
    log.info("User started recording from prompt")
    // Emptied before the recording starts, so that an app leaving the microphone later can't
    // withdraw a prompt that was already accepted.
    this.#shown = null
    promptState.noteStartTrigger("mic")
    promptState.clearPromptState()
    await startRecording("recorder_window", {
      ...(snapshot && { calendarEvent: snapshot }),
      ...(app && { meetingAppKey: app.key })
    })
  }

  onPromptDismiss(reason: MicDismissal): void {
    log.info("Mic prompt dismissed", { reason })
    const { app } = this.#shown ?? {}
    // A timeout pauses the app just as a refusal does: dismissed at 14:00, it is offered again
    // from 14:10. A muted app needs no pause, as the list of muted apps already holds it back.
    if (app && reason !== "mute") {
      this.#pausedUntil.set(app.key, Date.now() + DISMISSAL_PAUSE_MS)
    }
    this.#host.startDismissalCooldown()
    this.#takeAway(reason)
  }

  /** The program in question never brings one again, until its user takes that back. */
  muteFromPrompt(): void {
    if (!this.#shown) return
    // Has to come before the dismissal, which empties `#shown`.
    this.#host.mutedApps.mute(this.#shown.app)
    this.onPromptDismiss("mute")
  }

  #handleApps(nextApps: readonly MicApp[]): void {
    const previousApps = this.#previousApps
    this.#previousApps = nextApps
    // The app that holds the slot, whether it still waits or its prompt is shown. Null when the
    // slot is free.
    const ownerKey = (this.#delayed ?? this.#shown)?.app.key ?? null
    const change = compareMicApps({ previousApps, nextApps, ownerKey })
    // Done before a new app is looked for: a wait that ends here frees the slot for an app that
    // joined in the same report.
    if (change.hasOwnerLeft) this.releaseMicPromptSlot()
    if (change.hasGoneQuiet) this.#host.onMicQuiet()
    if (change.hasComeBack) this.#host.onMicReturn()
    const app = change.joinedMeetingApps.find((joined) => this.#isOffered(joined))
    if (app) this.#promptSoon(app)
  }

  #isOffered({ key }: MeetingApp): boolean {
    const isPaused = (this.#pausedUntil.get(key) ?? 0) > Date.now()
    return !isPaused && !this.#host.mutedApps.isMuted(key)
  }

  #promptSoon(app: MeetingAppOnMic): void {
    // Only one app waits at a time, and another that joins during the delay doesn't replace it or
    // start its own timer.
    if (this.#delayed || !this.#host.canPrompt()) return
    this.#host.appIcons.loadAppIcon(app.micApp.path ?? null)
    const timer = setTimeout(() => void this.#prompt(app), PROMPT_DELAY_MS)
    this.#delayed = { app, timer }
  }

  async #prompt(app: MeetingAppOnMic): Promise<void> {
    // Remembered across the calendar lookup. If the wait is cancelled meanwhile, `#delayed` is
    // null or another object afterwards, and this run ends without a prompt.
    const delayed = this.#delayed
    const { appIcons, calendar, canPrompt, promptState, showPrompt, track } = this.#host
    const callingApp = toCallingApp(app)
    const event = callingApp && (await calendar.resolveCandidateCalendarEvent(callingApp))
    // The program may have gone quiet meanwhile, or somebody records by now.
    if (!delayed || this.#delayed !== delayed) return
    // Must be empty before the retry below, since `#promptSoon` returns at once while an app is
    // waiting. A refused prompt is thus tried again every two seconds, as long as prompting is
    // allowed and the app isn't released.
    this.#delayed = null
    if (!canPrompt()) return
    // An event that doesn't belong to this app isn't taken as the call's own, though the
    // candidates can still be offered.
    const calendarSnapshot = event && isEventOfApp(event, callingApp) ? event : null
    const candidates = callingApp ? calendar.listCandidates(callingApp) : []
    const context = getMicPromptContext({
      meetingApp: app,
      appIcon: appIcons.iconsByPath.get(app.micApp.path ?? "") ?? null,
      calendarEvent: calendarSnapshot,
      candidates
    })
    if (!showPrompt(context)) {
      // The last meeting is still being finished: whoever sits in the next one is asked afterwards.
      this.#promptSoon(app)
      return
    }
    const meetingId = randomUUID()
    this.#shown = { app, meetingId, candidates }
    promptState.markMicPromptVisible({ meetingId, ownerKey: app.key, calendarSnapshot })
    track("meeting.recording.autodetect", { trigger: "mic", meeting_id: meetingId, app: app.key })
  }

  releaseMicPromptSlot(): void {
    if (this.#delayed) log.debug("Mic deactivated during delay, cancelled prompt")
    if (this.#shown) log.info("Mic deactivated while prompting, withdrawing the prompt")
    this.#withdraw()
  }

  /**
   * Ends the wait and the prompt alike, and does nothing when there is neither. The hiding is
   * reported as `mic_stopped`, so it can be told from a dismissal.
   */
  #withdraw(): void {
    clearTimeout(this.#delayed?.timer)
    this.#delayed = null
    if (this.#shown) this.#takeAway("mic_stopped")
  }

  #takeAway(reason: string): void {
    const { promptState, track, concealRecordingWindow } = this.#host
    // Taken out before `#shown` is emptied. Without a shown prompt nothing is tracked, but the
    // window is still concealed.
    const { meetingId } = this.#shown ?? {}
    this.#shown = null
    if (meetingId) {
      track("meeting.recording.dismiss", { meeting_id: meetingId, trigger: "mic", reason })
    }
    promptState.clearPromptState()
    concealRecordingWindow()
  }
}

/** Names the meeting where it is known, and else the program. Where it can be another one, people can say so. */
export function getMicPromptContext({
  meetingApp,
  appIcon,
  calendarEvent,
  candidates
}: {
  readonly meetingApp: MeetingApp
  readonly appIcon: string | null
  readonly calendarEvent: CalendarPromptSnapshot | null
  readonly candidates: readonly CalendarPromptSnapshot[]
}): PromptContext {
  const meetingProvider = findMeetingProvider(calendarEvent?.meetingUrl ?? null)
  const title = calendarEvent?.title
  // Needs both a known provider and a title. An event with a title but no recognised link falls
  // back to the app's name and, where there is one, its icon.
  const meeting = meetingProvider && title ? { title, meetingProvider } : null
  const meetingChoices = candidates.map(({ calendarEventId, title: name }) => ({
    calendarEventId,
    title: name
  }))
  // Spreading null or false adds no field, so the context holds only what applies. One candidate
  // leaves nothing to choose and is left out; two or more are all listed.
  return {
    trigger: "mic",
    appName: meetingApp.name,
    ...(meeting ? { meeting } : appIcon !== null && { appIcon }),
    ...(meetingChoices.length > 1 && { offersMeetingChoices: true, meetingChoices })
  }
}
