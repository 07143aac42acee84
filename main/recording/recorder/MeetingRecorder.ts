import { join } from "node:path"
import type { App, Session } from "#desktop-shell"
import { isSameAccount, type AccountIdentity } from "#shared/desktop/account/index.ts"
import type { RecorderAction } from "#shared/desktop/recording/recorderAPI.ts"
import type { RecordingEvent, StartRefusal } from "#shared/desktop/recording/rpc.ts"
import type { TranscriptionAnswer } from "#shared/desktop/recording/transcription.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import { build, getUnsavedMeetingsFolder } from "../../base/app/index.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import type { Alerts } from "../../desktop/alerts/index.ts"
import { readPromptSwitches } from "../../desktop/recording-controls/index.ts"
import { appState } from "../../desktop/shell/index.ts"
import {
  type AccountReads,
  type BuildWendleWsHandshakeOptions,
  fetchForUser,
  getResolvedDesktopConfig,
  readClientEnv,
  resolveServiceURL,
  type TrpcClientOptions
} from "../../service/account/index.ts"
import { putToStorage } from "../../service/storage-transfer/index.ts"
import { MeetingDiagnostics } from "../diagnostics/index.ts"
import { resolveWendleWsURL, startLiveStream } from "../live-transcription/index.ts"
import { RecorderWindow } from "../recorder-window/index.ts"
import {
  ArtifactDecisions,
  CalendarOfToday,
  CalendarPrompts,
  ConsentAnswers,
  createRecordingEvents,
  EndedMeetings,
  EndingAlerts,
  MeetingEndWatch,
  MicPrompts,
  MutedApps,
  PromptState,
  type RecordingSource,
  RecordingSessionManager,
  SessionEndGuard,
  resolveInactivityScheduleFromEnv,
  type StartOptions,
  toCallingApp
} from "../session/index.ts"
import {
  CaptureChannels,
  findAudioHelper,
  MicMonitor,
  requestMicAccess
} from "../sound-capture/index.ts"
import {
  type AudioClip,
  createRecordingProcedureClient,
  forkUtilityProcessChannel,
  getSessionFolder,
  getSessionsFolder,
  isMeetingOwnerThere,
  MeetingService,
  migrateLegacyTranscripts,
  prepareUnsavedMeetingsFolder,
  readRecordingArtifactSessionFile,
  RecordingArtifactSession,
  type RecordingClient,
  toDesktopApiError,
  transcribeAudioViaMainWithoutTimeout,
  UnsavedMeetings,
  UnsavedMeetingSaver
} from "../unsaved-meetings/index.ts"
import { getMeetingPathToOpen } from "./getMeetingPathToOpen.ts"
import { RecorderAlerts } from "./RecorderAlerts.ts"
import { SleepWatch } from "./SleepWatch.ts"

/** Who has just said no isn't asked again at once. */
const DISMISSAL_COOLDOWN_MS = 60_000
const UPLOAD_TIMEOUT_MS = 10 * 60_000
const LEGACY_TRANSCRIPTS_FILE = "meeting-transcripts.json"

const log = getLogger("recording")

export interface RecorderSurroundings {
  readonly app: App
  readonly settings: SettingsStore
  readonly alerts: Pick<Alerts, "raise">
  readonly service: Omit<TrpcClientOptions, "url"> & Pick<Session, "fetch">
  readonly readAccount: AccountReads["readAccount"]
  readonly getSessionVersion: () => string | null
  readonly buildHandshake: BuildWendleWsHandshakeOptions
  readonly isOnboarded: () => boolean
  readonly openLink: (url: string) => Promise<void>
  /** In the main window. */
  readonly openPath: (path: string) => void
  readonly tell: (event: RecordingEvent) => void
}

/** Records meetings: from the key press, the question or the main window to the service. */
export class MeetingRecorder {
  readonly session: RecordingSessionManager
  readonly saver: UnsavedMeetingSaver
  readonly capture: CaptureChannels
  readonly diagnostics: MeetingDiagnostics
  readonly mutedApps: MutedApps
  readonly endGuard: SessionEndGuard
  readonly window: RecorderWindow
  readonly #surroundings: RecorderSurroundings
  readonly #store: UnsavedMeetings
  readonly #client: RecordingClient
  /** Asks for this user where they are now, and nowhere else. */
  readonly #openClient: (user: AccountIdentity, signal: AbortSignal) => RecordingClient
  readonly #alerts: RecorderAlerts
  readonly #ended: EndedMeetings
  readonly #consents: ConsentAnswers
  readonly #calendar: CalendarOfToday
  readonly #promptState = new PromptState(() => this.window.closePromptMenu())
  readonly #calendarPrompts: CalendarPrompts
  readonly #micPrompts: MicPrompts
  readonly #sleep: SleepWatch
  readonly #events = createRecordingEvents()
  /** Whose organization wants no recordings needs no window for them. */
  readonly #firstEnabled = Promise.withResolvers<void>()
  #identity: AccountIdentity | null = null
  #isEnabled = false
  #quietUntil = 0

  static async open(surroundings: RecorderSurroundings): Promise<MeetingRecorder> {
    const folder = getUnsavedMeetingsFolder(surroundings.app.paths.userData)
    await prepareUnsavedMeetingsFolder({ folder, log })
    return new MeetingRecorder(surroundings, folder)
  }

  private constructor(surroundings: RecorderSurroundings, folder: string) {
    const { app, settings, alerts, tell, readAccount, getSessionVersion } = surroundings
    const service = { ...surroundings.service, url: () => resolveServiceURL("api/trpc") }
    this.#surroundings = surroundings
    this.#store = new UnsavedMeetings(folder)
    this.#store.deleteUnreferencedRecordingArtifacts()
    migrateLegacyTranscripts(this.#store, join(app.paths.userData, LEGACY_TRANSCRIPTS_FILE))
    this.diagnostics = new MeetingDiagnostics({
      folder,
      app: { version: app.version, isPackaged: app.isPackaged }
    })
    this.mutedApps = new MutedApps(settings)
    this.#client = createRecordingProcedureClient(service, getSessionVersion)
    this.#openClient = (user, signal) => {
      const fetch = fetchForUser({ fetch: service.fetch, user, readAccount, signal })
      return createRecordingProcedureClient({ ...service, fetch }, getSessionVersion)
    }
    const openClient = this.#openClient

    this.window = new RecorderWindow({ app, settings, after: this.#firstEnabled.promise })
    this.window.onAction((action) => void this.#handleAction(action))
    const helperCommand = findAudioHelper()
    const micMonitor = new MicMonitor(helperCommand, () => {
      log.warn(
        "Mic monitor reported unsupported macOS (process audio API unavailable); disabling auto-detect for this session"
      )
      trackUnsafe("meeting.recording.detector_unsupported", {})
    })
    this.capture = new CaptureChannels({
      window: this.window,
      micMonitor,
      helperCommand,
      platform: process.platform,
      micDeviceChoice: {
        read: () => {
          const name = settings.getSetting("recordingMicrophone")
          return typeof name === "string" ? name : null
        },
        write: (name) => settings.setSetting("recordingMicrophone", name)
      },
      requestMicAccess: () => requestMicAccess(app),
      openSystemAudioSettings: async () => {
        await app.privacy.request("screen-recording")
      }
    })

    this.#consents = new ConsentAnswers({
      settings,
      openService: (owner, signal) => new MeetingService(openClient(owner, signal))
    })
    const decisions = new ArtifactDecisions({
      showArtifactDecision: (decision) => this.#alerts.showArtifactDecision(decision),
      sendConsent: (consent) => this.#consents.add(consent)
    })
    this.#alerts = new RecorderAlerts({
      alerts,
      retrySave: (meetingId) => this.saver.retryNow(meetingId),
      resolveDecision: (answer) => decisions.resolveRecordingArtifactDecision(answer)
    })
    this.#ended = new EndedMeetings({
      diagnostics: this.diagnostics,
      decisions,
      track: trackUnsafe
    })
    this.saver = new UnsavedMeetingSaver({
      store: this.#store,
      openClient,
      readRecordingArtifact: (filePath) =>
        readRecordingArtifactSessionFile({ tempDir: getSessionsFolder(folder), filePath }),
      upload: ({ uploadUrl, headers }, bytes) =>
        putToStorage(service, {
          url: uploadUrl,
          headers,
          byteLength: bytes.length,
          readPart: async (start, end) => bytes.subarray(start, end),
          signal: AbortSignal.timeout(UPLOAD_TIMEOUT_MS)
        }),
      markMeetingStarted: (meetingId) => log.debug("The service knows the meeting", { meetingId }),
      onSaved: (meeting) => this.#ended.handleUnsavedMeetingSaved(meeting),
      onSaveFailed: (failure) => this.#ended.handleUnsavedMeetingSaveFailed(failure),
      onGivenUp: (meeting) => {
        this.#ended.handleUnsavedMeetingDropped(meeting.id)
        void this.#alerts.tellSaveFailed(meeting)
      },
      onSoundRefused: () => this.#alerts.tellSoundRefused(),
      onStatesChange: (saveStates) => tell({ _tag: "SaveStatesChanged", saveStates }),
      trackEvent: trackUnsafe
    })

    this.#calendar = new CalendarOfToday((span) =>
      this.#client.meetingNotes.listCalendarEvents.query(span)
    )
    this.session = this.#createSession(folder)
    const { session } = this
    new EndingAlerts({ alerts, events: this.#events, session, track: trackUnsafe }).listen()
    this.endGuard = new SessionEndGuard({ session, appState, quit: () => app.quit() })
    this.#sleep = new SleepWatch(app.power, session)
    const endWatch = new MeetingEndWatch({
      session,
      refreshCalendar: () => void this.#calendar.readEvents()
    })
    const promptHost = {
      promptState: this.#promptState,
      canPrompt: () =>
        this.#isEnabled &&
        this.#identity !== null &&
        !session.isActive() &&
        this.#promptState.visible === null &&
        Date.now() >= this.#quietUntil,
      showPrompt: this.window.showPrompt.bind(this.window),
      hideRecorderWindow: () => this.window.hideRecorderWindow(),
      startDismissalCooldown: () => {
        this.#quietUntil = Date.now() + DISMISSAL_COOLDOWN_MS
      },
      startRecording: this.start.bind(this),
      track: trackUnsafe,
      calendar: this.#calendar
    }
    this.#calendarPrompts = new CalendarPrompts({
      ...promptHost,
      isOnboarded: surroundings.isOnboarded,
      isDesktopRecordingEnabled: () => this.#isEnabled,
      isPreMeetingPromptEnabled: () => readPromptSwitches(settings).preMeetingPrompt,
      openLink: surroundings.openLink
    })
    this.#micPrompts = new MicPrompts({
      ...promptHost,
      canPrompt: () => promptHost.canPrompt() && readPromptSwitches(settings).autoDetect,
      micMonitor,
      mutedApps: this.mutedApps,
      onMicQuiet: () => endWatch.handleMicQuiet(),
      onMicReturn: () => void endWatch.handleMicReturn()
    })
    this.#events.on("phase-change", (status) => {
      if (status === "recording" || status === "none") this.followSwitches()
    })
  }

  #createSession(folder: string): RecordingSessionManager {
    const { app, tell, buildHandshake } = this.#surroundings
    return new RecordingSessionManager({
      capture: this.capture,
      diagnostics: this.diagnostics,
      store: this.#store,
      saver: {
        hold: (meetingId) => this.saver.hold(meetingId),
        release: (meetingId) => {
          const artifacts = this.#store.find(meetingId)?.recordingArtifacts ?? []
          this.#ended.note(
            meetingId,
            artifacts.some(({ finalized }) => finalized)
          )
          this.saver.release(meetingId)
        }
      },
      events: this.#events,
      inactivitySchedule: resolveInactivityScheduleFromEnv(),
      createArtifactSession: (recordingSessionId) =>
        new RecordingArtifactSession({
          folder: getSessionFolder(folder, recordingSessionId),
          libraryPath: build.opusLibrary,
          openChannel: () => forkUtilityProcessChannel(app),
          onHeldUp: () => this.#alerts.tellSoundWaits()
        }),
      startLiveStream: ({ meetingId, recordingSessionId, startedAtMs }, listeners) =>
        startLiveStream({
          ...listeners,
          meetingId,
          recordingSessionId,
          transcriptStartedAtMs: startedAtMs,
          diagnostics: this.diagnostics,
          resolveURL: () =>
            resolveWendleWsURL({
              getBuildURL: () => getResolvedDesktopConfig().wendleWsURL,
              readClientEnv
            }),
          buildHandshake: (wsUrl) =>
            buildHandshake({ wsUrl, logLabel: { logger: log, socketName: "transcription" } })
        }),
      startMeeting: async ({ id, owner, startedAt, pendingStart }) => {
        // The service files a meeting where its user is. Who has gone elsewhere since tells it when it is saved.
        if (!isMeetingOwnerThere(owner, this.#identity)) return
        const { calendarEvent = null } = pendingStart ?? {}
        const asking = new AbortController()
        const client = this.#openClient(this.#identity, asking.signal)
        const answer = await new MeetingService(client).startMeeting({
          id,
          startedAt,
          calendarEvent
        })
        asking.abort()
        if (calendarEvent) this.#calendar.noteRecorded(calendarEvent)
        if (!answer.success) return
        await this.#store.changeUnsavedMeeting(id, ({ pendingStart: _told, ...meeting }) => ({
          ...meeting,
          calendarEvent
        }))
      },
      resolveCandidateCalendarEvent: (key) =>
        this.#calendar.resolveCandidateCalendarEvent(key ? toCallingApp({ key }) : null),
      classifyClosingWords: (words) => new MeetingService(this.#client).classifyClosingWords(words),
      showPillState: (state) => this.window.showPillState(state),
      showDuration: (seconds) => this.window.showDuration(seconds),
      showLevels: (mic, system) => this.window.showLevels(mic, system),
      tell,
      track: trackUnsafe,
      keepAwake: () => app.power.keepAwake("A meeting is being recorded")
    })
  }

  /** Null when it records, or else why it doesn't. People are told wherever they are. */
  async start(source: RecordingSource, options: StartOptions = {}): Promise<StartRefusal | null> {
    this.capture.initCaptureIPC()
    log.info("A recording is asked for", { source, prompt: this.#promptState.takeStartTrigger() })
    this.#promptState.clearPromptState()
    this.#alerts.closeStartRefusal()
    const refusal = this.#isEnabled ? await this.session.begin(source, options) : "turned_off"
    if (refusal && refusal !== "already_recording" && source !== "main_window") {
      this.#alerts.tellStartRefused(refusal)
    }
    if (refusal && !this.session.isActive()) this.window.hideRecorderWindow()
    return refusal
  }

  /** Goes on after a pause. People are told when it can't. */
  async resume(source: RecordingSource): Promise<void> {
    this.#alerts.closeStartRefusal()
    const isDone = await this.session.resumeRecording(source)
    if (!isDone) this.#alerts.tellStartRefused("no_microphone")
  }

  /** The key: it begins a recording, and pauses and resumes the one that there is. */
  async toggleRecording(source: RecordingSource): Promise<void> {
    const { session } = this
    if (session.isPaused() || session.isAutoEndConfirmation()) await this.resume(source)
    else if (session.isRecording()) await session.pauseRecording(source)
    else await this.start(source)
  }

  getCurrentEvents(): readonly RecordingEvent[] {
    return [
      ...this.session.getCurrentEvents(),
      { _tag: "SaveStatesChanged", saveStates: this.saver.states }
    ]
  }

  /** From one segment on, also of a meeting that waits to be saved. */
  readTranscript(meetingId: string, from: number): readonly LiveTranscriptSegment[] {
    if (meetingId === this.session.getMeetingId()) return this.session.getTranscript(from)
    const meeting = this.#store.find(meetingId)
    // What others have said here is nothing for whoever signs in next.
    const isOwn = meeting?.owner.userId === this.#identity?.userId
    return meeting && isOwn ? meeting.transcript.slice(from) : []
  }

  /** Has a clip written down as a whole. */
  async transcribe(clip: AudioClip): Promise<TranscriptionAnswer> {
    const { fetch } = this.#surroundings.service
    try {
      const data = await transcribeAudioViaMainWithoutTimeout(this.#client, clip, fetch)
      return { type: "success", data }
    } catch (error) {
      return { type: "error", error: toDesktopApiError(error) }
    }
  }

  /** Whoever is there now. Nothing of the one before stays in sight. */
  setActiveIdentity(identity: AccountIdentity | null, sessionVersion: string | null): void {
    const before = this.#identity
    this.#identity = identity
    if (!identity || !before || !isSameAccount(identity, before)) {
      this.#calendar.clearCalendarEventsCache()
      this.#calendarPrompts.forgetAccount()
      // A question on the screen may name a meeting of whoever was here.
      this.#micPrompts.stopMicDetector()
    }
    this.session.handleIdentityReport(
      identity && sessionVersion !== null ? { ...identity, sessionVersion } : null
    )
    this.saver.setActiveIdentity(identity)
    this.#consents.setActiveIdentity(identity)
    this.followSwitches()
  }

  setEnabled(isEnabled: boolean): void {
    this.#isEnabled = isEnabled
    if (isEnabled && !this.#surroundings.app.isHeadless) {
      this.#firstEnabled.resolve()
      this.capture.initCaptureIPC()
    }
    this.followSwitches()
  }

  /** Asks or asks no more, as the user has chosen. */
  followSwitches(): void {
    const { app, settings } = this.#surroundings
    const switches = readPromptSwitches(settings)
    // Without a display nobody could answer.
    const canAsk = this.#isEnabled && !app.isHeadless
    if (canAsk && this.#identity && switches.preMeetingPrompt)
      this.#calendarPrompts.startCalendarPromptPoller()
    else this.#calendarPrompts.stopCalendarPromptPoller()
    // Who wants no offers still has to be asked once everybody has left.
    if (canAsk && (switches.autoDetect || this.session.isActive()))
      this.#micPrompts.startMicDetector()
    else this.#micPrompts.stopMicDetector()
  }

  close(): void {
    this.#calendarPrompts.stopCalendarPromptPoller()
    this.#micPrompts.stopMicDetector()
    this.#sleep.stop()
    this.saver.stop()
    this.#consents.stop()
    this.window.close()
  }

  async #handleAction(action: RecorderAction): Promise<void> {
    const source = "recorder_window"
    const { session } = this
    const { getSessionVersion } = this.#surroundings
    const isMicPrompt = this.#promptState.visible?.activeTrigger === "mic"
    switch (action) {
      case "pause":
        return session.pauseRecording(source)
      case "resume":
        return this.resume(source)
      case "stop":
      case "timeout":
        return session.finalizeRecording(source)
      case "view_transcript":
        return this.#surroundings.openPath(getMeetingPathToOpen(session, getSessionVersion()))
      case "start":
        return isMicPrompt
          ? this.#micPrompts.onPromptStart()
          : this.#calendarPrompts.onCalendarPromptStart()
      case "dismiss":
      case "prompt_timeout": {
        const reason = action === "dismiss" ? "user" : "timeout"
        return isMicPrompt
          ? this.#micPrompts.onPromptDismiss(reason)
          : this.#calendarPrompts.onCalendarPromptDismiss(reason)
      }
      case "mute_app":
        return this.#micPrompts.muteFromPrompt()
      case "menu":
      case "close":
        // The window does both itself.
        return undefined
      default:
        return action satisfies never
    }
  }
}
