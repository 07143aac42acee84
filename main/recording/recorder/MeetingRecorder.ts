/*
 * Builds the recorder out of its window, sound capture, session, questions, saving and service
 * access, and passes requests on to them. `open` prepares the folder of unsaved meetings before
 * the constructor runs, as the store in it is used right away. A start by key, from the main
 * window or from a question ends up in `start`, which returns null or the refusal. What the
 * session and the saver report goes out through `tell`. Requests that name a meeting go to the
 * session if it is the current one, and to the saving part otherwise. Until `setEnabled(true)` has
 * been called, `start` refuses with "turned_off".
 */
import { join } from "node:path"
import type { App } from "#desktop-shell"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { RecorderAction } from "#shared/desktop/recording/recorderAPI.ts"
import type { RecordingEvent, StartRefusal } from "#shared/desktop/recording/rpc.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import { getUnsavedMeetingsFolder } from "../../base/app/index.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import type { Alerts } from "../../desktop/alerts/index.ts"
import { appState, desktopMainWakeSignal } from "../../desktop/shell/index.ts"
import { MeetingDiagnostics } from "../diagnostics/index.ts"
import { RecorderWindow } from "../recorder-window/index.ts"
import {
  CalendarOfToday,
  createRecordingEvents,
  EndingAlerts,
  type RecordingSessionManager,
  type RecordingSource,
  SessionEndGuard,
  type StartOptions
} from "../session/index.ts"
import type { CaptureChannels } from "../sound-capture/index.ts"
import {
  migrateLegacyTranscripts,
  prepareUnsavedMeetingsFolder
} from "../unsaved-meetings/index.ts"
import { createCapture } from "./createCapture.ts"
import { createSession } from "./createSession.ts"
import { getMeetingPathToOpen } from "./getMeetingPathToOpen.ts"
import { MeetingPrompts } from "./MeetingPrompts.ts"
import { MeetingSaving } from "./MeetingSaving.ts"
import { ServiceAccess, type ServiceAccessOptions } from "./ServiceAccess.ts"
import { SleepWatch } from "./SleepWatch.ts"

const LEGACY_TRANSCRIPTS_FILE = "meeting-transcripts.json"

const log = getLogger("recording")

/**
 * Goes whole to `ServiceAccess` and is spread into the options of `MeetingPrompts`, so a field
 * renamed here has to keep fitting both.
 */
export interface RecorderSurroundings extends ServiceAccessOptions {
  readonly app: App
  readonly settings: SettingsStore
  readonly alerts: Pick<Alerts, "raise">
  readonly isOnboarded: () => boolean
  readonly openLink: (url: string) => Promise<void>
  /** In the main window. */
  readonly openPath: (path: string) => void
  readonly tell: (event: RecordingEvent) => void
}

/** Records meetings: from the key press, the question or the main window to the service. */
export class MeetingRecorder {
  readonly service: ServiceAccess
  readonly diagnostics: MeetingDiagnostics
  readonly saving: MeetingSaving
  readonly window: RecorderWindow
  readonly capture: CaptureChannels
  readonly session: RecordingSessionManager
  readonly prompts: MeetingPrompts
  readonly endGuard: SessionEndGuard
  readonly #surroundings: RecorderSurroundings
  readonly #sleep: SleepWatch
  readonly #stopHearingWake: () => void
  /** Whose organization wants no recordings needs no window for them. */
  readonly #firstEnabled = Promise.withResolvers<void>()
  /**
   * Says whether recording is allowed at all. The questions get a narrower answer, which also
   * needs a display.
   */
  #isEnabled = false

  /**
   * The constructor is private because it can't wait for the folder. Whoever needs a recorder has
   * to come through here.
   */
  static async open(surroundings: RecorderSurroundings): Promise<MeetingRecorder> {
    const folder = getUnsavedMeetingsFolder(surroundings.app.paths.userData)
    await prepareUnsavedMeetingsFolder({ folder, log })
    return new MeetingRecorder(surroundings, folder)
  }

  /**
   * The fields get their values at the very end. Callbacks that read `this.session` or
   * `this.prompts`, such as `start` and `#handleAction`, must therefore not be called by a part
   * while it is still being built.
   */
  private constructor(surroundings: RecorderSurroundings, folder: string) {
    const { app, settings, alerts, tell } = surroundings
    const service = new ServiceAccess(surroundings)
    const diagnostics = new MeetingDiagnostics({
      folder,
      app: { version: app.version, isPackaged: app.isPackaged }
    })
    const saving = new MeetingSaving({
      folder,
      settings,
      alerts,
      service,
      diagnostics,
      onStatesChange: (saveStates) => tell({ _tag: "SaveStatesChanged", saveStates })
    })
    // Comes before there is a session, so no recording of this run can have a file yet that the
    // store doesn't refer to.
    saving.store.deleteUnreferencedRecordingArtifacts()
    migrateLegacyTranscripts(saving.store, join(app.paths.userData, LEGACY_TRANSCRIPTS_FILE))

    const window = new RecorderWindow({ app, settings, after: this.#firstEnabled.promise })
    window.onAction((...action) => void this.#handleAction(...action))
    const { capture, micMonitor } = createCapture({ app, settings, window })
    const { meetingNotes } = service.recordingProcedureClient
    const calendar = new CalendarOfToday((span) => meetingNotes.listCalendarEvents.query(span))
    const events = createRecordingEvents()
    const parts = { app, folder, capture, diagnostics, events, saving, service, calendar, window }
    const session = createSession({ ...parts, tell })

    // An accepted question takes the same way as the key, with the same refusals and alerts. It is
    // bound because the questions call it without its object.
    const startRecording = this.start.bind(this)
    const prompts = new MeetingPrompts({
      ...surroundings,
      session,
      window,
      micMonitor,
      calendar,
      startRecording
    })
    // `followSwitches` also looks at whether the session is active: with offers switched off, the
    // microphone is watched during a recording and no longer after it. So it has to run again
    // whenever a recording begins or ends.
    events.on("phase-change", (status) => {
      if (status === "recording" || status === "none") prompts.followSwitches()
    })
    new EndingAlerts({ alerts, events, session, track: trackUnsafe }).listen()

    this.#surroundings = surroundings
    this.#sleep = new SleepWatch(app.power, session)
    // Hearing the signal gives back the function that ends it, which `close` calls.
    this.#stopHearingWake = desktopMainWakeSignal(app)(() => saving.saver.retryWaiting())
    this.endGuard = new SessionEndGuard({ session, appState, quit: () => app.quit() })
    this.service = service
    this.diagnostics = diagnostics
    this.saving = saving
    this.window = window
    this.capture = capture
    this.session = session
    this.prompts = prompts
  }

  /** Null when it records, or else why it doesn't. People are told wherever they are. */
  async start(source: RecordingSource, options: StartOptions = {}): Promise<StartRefusal | null> {
    const { capture, prompts, session } = this
    const { alerts } = this.saving
    // `setEnabled` does this too, but only where there is a display. Without one, this is the call
    // that counts.
    capture.initCaptureIPC()
    // This is more than a log line: `takeStartTrigger` also clears the question on the screen.
    // Without it the question would outlive the start.
    log.info("A recording is asked for", { source, prompt: prompts.takeStartTrigger() })
    // `tellStartRefused` overwrites the alert it remembers without closing it, so the earlier one
    // has to go first.
    alerts.closeStartRefusal()
    const refusal = this.#isEnabled ? await session.begin(source, options) : "turned_off"
    if (refusal) log.info("No recording has begun", { source, refusal })
    // The main window gets the refusal as the result and needs no alert. With "no_microphone", a
    // press of the key raises one, while "main_window" only gets the value back. A recording that
    // already runs is no trouble to tell of.
    if (refusal && refusal !== "already_recording" && source !== "main_window") {
      alerts.tellStartRefused(refusal)
    }
    // Takes the trigger once more, so that none left over is counted for the next start. The
    // window stays if a session is active.
    if (refusal) prompts.drainStartTriggerAndHideStalePrompt()
    return refusal
  }

  /** Goes on after a pause. People are told when it can't. */
  async resume(source: RecordingSource): Promise<void> {
    const { alerts } = this.saving
    alerts.closeStartRefusal()
    const isDone = await this.session.resumeRecording(source)
    if (!isDone) alerts.tellStartRefused("no_microphone")
  }

  /** The key: it begins a recording, and pauses and resumes the one that there is. */
  async toggleRecording(source: RecordingSource): Promise<void> {
    const { session } = this
    // While people are asked whether the meeting is over, the recording counts as paused, so the
    // key goes on with it instead of starting another.
    const isPaused = session.isPaused() || session.isAutoEndConfirmation()
    log.info(`toggleRecording called, isRecording=${session.isRecording()}, isPaused=${isPaused}`)
    if (isPaused) await this.resume(source)
    else if (session.isRecording()) await session.pauseRecording(source)
    // Whoever presses again before anything has happened wants no pause right after the start.
    else void this.start(source)
  }

  /**
   * For whoever begins to listen late: the present state in the same form as the events that
   * `tell` sends.
   */
  getCurrentEvents(): readonly RecordingEvent[] {
    const saveStates = this.saving.saver.meetingSaveStates
    return [...this.session.getCurrentEvents(), { _tag: "SaveStatesChanged", saveStates }]
  }

  /** From one segment on, also of a meeting that waits to be saved. */
  readTranscript(meetingId: string, from: number): readonly LiveTranscriptSegment[] {
    return meetingId === this.session.getMeetingId()
      ? this.session.getTranscript(from)
      : this.saving.readTranscript(meetingId, from)
  }

  async setMeetingTitle(meetingId: string, title: string): Promise<void> {
    // The session keeps the title of the current meeting. For another one the saver has to rename
    // what is stored.
    if (meetingId === this.session.getMeetingId()) this.session.setMeetingTitle(title)
    else await this.saving.saver.rename(meetingId, title)
  }

  /** Whoever is there now. */
  setActiveIdentity(identity: AccountIdentity | null, sessionVersion: string | null): void {
    // An identity without a session version counts as nobody for the session, while saving and the
    // questions still get the identity.
    this.session.handleIdentityReport(
      identity && sessionVersion !== null ? { ...identity, sessionVersion } : null
    )
    this.saving.setActiveIdentity(identity)
    this.prompts.setActiveIdentity(identity)
  }

  setEnabled(isEnabled: boolean): void {
    // Enabled on a headless app, `#isEnabled` is true and `canAsk` false: `start` is open to
    // callers, but no question appears and the window goes on waiting.
    this.#isEnabled = isEnabled
    // Without a display nobody could answer.
    const canAsk = isEnabled && !this.#surroundings.app.isHeadless
    if (canAsk) {
      // Resolving a promise a second time does nothing, so this may run at each change.
      this.#firstEnabled.resolve()
      this.capture.initCaptureIPC()
    }
    this.prompts.setEnabled(canAsk)
  }

  close(): void {
    this.prompts.stop()
    this.#sleep.stop()
    this.#stopHearingWake()
    this.saving.stop()
    this.window.close()
  }

  async #handleAction(action: RecorderAction, calendarEventId: string | null): Promise<void> {
    const source = "recorder_window"
    const { session, prompts } = this
    switch (action) {
      case "pause":
        return session.pauseRecording(source)
      case "resume":
        return this.resume(source)
      case "stop":
        return session.finalizeRecording(source)
      case "timeout":
        // Somebody may have gone on in the last moment, by key or in another window.
        return session.isAutoEndConfirmation() ? session.finalizeRecording(source) : undefined
      case "view_transcript": {
        const { openPath, getSessionVersion } = this.#surroundings
        return openPath(getMeetingPathToOpen(session, getSessionVersion()))
      }
      case "start":
        // It doesn't call `start` directly, because only the questions know whether the one on the
        // screen came from the microphone or the calendar.
        return prompts.accept(calendarEventId)
      case "dismiss":
        return prompts.dismiss("user")
      case "prompt_timeout":
        return prompts.dismiss("timeout")
      case "mute_app":
        return prompts.muteApp()
      case "menu":
      case "close":
        // The window does both itself.
        return undefined
      default:
        // An action added to the type without a case here fails to compile.
        return action satisfies never
    }
  }
}
