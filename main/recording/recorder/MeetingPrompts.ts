import type { App } from "#desktop-shell"
import { type AccountIdentity, isSameAccount } from "#shared/desktop/account/index.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"
import { makeAppIcons } from "../../desktop/app-icons/index.ts"
import { readPromptSwitches } from "../../desktop/recording-controls/index.ts"
import type { RecorderWindow } from "../recorder-window/index.ts"
import {
  type CalendarOfToday,
  CalendarPrompts,
  MeetingEndWatch,
  MicPrompts,
  MutedApps,
  PromptState,
  type PromptTrigger,
  type RecordingSessionManager,
  type RecordingSource,
  type StartOptions
} from "../session/index.ts"
import type { MicMonitor } from "../sound-capture/index.ts"

/** Who has just said no isn't asked again at once. */
const DISMISSAL_COOLDOWN_MS = 60_000

interface MeetingPromptsOptions {
  readonly app: Pick<App, "files">
  readonly settings: SettingsStore
  readonly session: RecordingSessionManager
  readonly window: RecorderWindow
  readonly micMonitor: MicMonitor
  readonly calendar: CalendarOfToday
  readonly isOnboarded: () => boolean
  readonly openLink: (url: string) => Promise<void>
  readonly startRecording: (source: RecordingSource, options: StartOptions) => Promise<unknown>
}

/** The questions whether to record a meeting that begins, and whether the recorded one is over. */
export class MeetingPrompts {
  readonly mutedApps: MutedApps
  readonly #options: MeetingPromptsOptions
  readonly #promptState: PromptState
  readonly #calendarPrompts: CalendarPrompts
  readonly #micPrompts: MicPrompts
  #identity: AccountIdentity | null = null
  #isEnabled = false
  #quietUntil = 0

  constructor(options: MeetingPromptsOptions) {
    const { app, settings, session, window, micMonitor, calendar } = options
    this.#options = options
    this.mutedApps = new MutedApps(settings)
    this.#promptState = new PromptState(() => window.closePromptMenu())
    const host = {
      promptState: this.#promptState,
      canPrompt: () => this.#canPrompt(),
      showPrompt: window.showPrompt.bind(window),
      concealRecordingWindow: () => window.concealRecordingWindow(),
      startDismissalCooldown: () => {
        this.#quietUntil = Date.now() + DISMISSAL_COOLDOWN_MS
      },
      startRecording: options.startRecording,
      track: trackUnsafe,
      calendar
    }
    this.#calendarPrompts = new CalendarPrompts({
      ...host,
      isOnboarded: options.isOnboarded,
      isDesktopRecordingEnabled: () => this.#isEnabled,
      isPreMeetingPromptEnabled: () => readPromptSwitches(settings).preMeetingPrompt,
      openLink: options.openLink
    })
    const endWatch = new MeetingEndWatch({
      session,
      refreshCalendar: () => void calendar.readEvents()
    })
    this.#micPrompts = new MicPrompts({
      ...host,
      canPrompt: () => this.#canPrompt() && readPromptSwitches(settings).autoDetect,
      micMonitor,
      appIcons: makeAppIcons(app.files, process.platform),
      mutedApps: this.mutedApps,
      onMicQuiet: () => endWatch.handleMicQuiet(),
      onMicReturn: () => void endWatch.handleMicReturn()
    })
  }

  /** Whether anybody is there who could answer, and may record. */
  setEnabled(isEnabled: boolean): void {
    this.#isEnabled = isEnabled
    this.followSwitches()
  }

  /** Nothing of the user before stays in sight. */
  setActiveIdentity(identity: AccountIdentity | null): void {
    const before = this.#identity
    this.#identity = identity
    if (!identity || !before || !isSameAccount(identity, before)) {
      this.#options.calendar.clearCalendarEventsCache()
      this.#calendarPrompts.forgetAccount()
      // A question on the screen may name a meeting of whoever was here.
      this.#micPrompts.stopMicDetector()
    }
    this.followSwitches()
  }

  /** Asks or asks no more, as the user has chosen. */
  followSwitches(): void {
    const { settings, session } = this.#options
    const switches = readPromptSwitches(settings)
    if (this.#isEnabled && this.#identity && switches.preMeetingPrompt) {
      this.#calendarPrompts.startCalendarPromptPoller()
    } else this.#calendarPrompts.stopCalendarPromptPoller()
    // Who wants no offers still has to be asked once everybody has left.
    if (this.#isEnabled && (switches.autoDetect || session.isActive())) {
      this.#micPrompts.startMicDetector()
    } else this.#micPrompts.stopMicDetector()
  }

  /** A recording is asked for: no question is left to answer. Tells which one has led to it, if any. */
  takeStartTrigger(): PromptTrigger | null {
    this.#promptState.clearPromptState()
    return this.#promptState.takeStartTrigger()
  }

  /** No recording has come of it. */
  drainStartTriggerAndHideStalePrompt(): void {
    const { session, window } = this.#options
    this.takeStartTrigger()
    if (!session.isActive()) window.concealRecordingWindow()
  }

  /** `calendarEventId` tells which one of several meetings it is. */
  accept(calendarEventId: string | null): Promise<void> {
    return this.#isAboutProgram
      ? this.#micPrompts.onPromptStart(calendarEventId)
      : this.#calendarPrompts.onCalendarPromptStart()
  }

  dismiss(reason: "user" | "timeout"): void {
    if (this.#isAboutProgram) this.#micPrompts.onPromptDismiss(reason)
    else this.#calendarPrompts.onCalendarPromptDismiss(reason)
  }

  muteApp(): void {
    this.#micPrompts.muteFromPrompt()
  }

  stop(): void {
    this.#calendarPrompts.stopCalendarPromptPoller()
    this.#micPrompts.stopMicDetector()
  }

  get #isAboutProgram(): boolean {
    return this.#promptState.visible?.activeTrigger === "mic"
  }

  #canPrompt(): boolean {
    return (
      this.#isEnabled &&
      this.#identity !== null &&
      !this.#options.session.isActive() &&
      !this.#promptState.isPromptVisible &&
      Date.now() >= this.#quietUntil
    )
  }
}
