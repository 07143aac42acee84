/*
 * Builds the session manager and translates each thing it asks for into a call on another part of
 * the recorder: capture, saving, service, calendar or window. Nothing is recorded here; most
 * entries are callbacks that run later, once for a recording or whenever the session has news. The
 * unsaved meetings' store is the one that saving owns, so the session and the saver work on the
 * same records.
 */
import type { App } from "#desktop-shell"
import type { RecordingEvent } from "#shared/desktop/recording/rpc.ts"
import { build } from "../../base/app/index.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"
import type { MeetingDiagnostics } from "../diagnostics/index.ts"
import type { RecorderWindow } from "../recorder-window/index.ts"
import {
  type CalendarOfToday,
  type RecordingHost,
  RecordingSessionManager,
  resolveInactivityScheduleFromEnv,
  toCallingApp
} from "../session/index.ts"
import type { CaptureChannels } from "../sound-capture/index.ts"
import {
  forkUtilityProcessChannel,
  getSessionFolder,
  isSameMeetingOwner,
  MeetingService,
  RecordingArtifactSession
} from "../unsaved-meetings/index.ts"
import type { MeetingSaving } from "./MeetingSaving.ts"
import type { ServiceAccess } from "./ServiceAccess.ts"

interface SessionParts {
  readonly app: App
  /** Of the meetings that the service doesn't have yet. */
  readonly folder: string
  readonly capture: CaptureChannels
  readonly diagnostics: MeetingDiagnostics
  readonly events: RecordingHost["events"]
  readonly saving: MeetingSaving
  readonly service: ServiceAccess
  readonly calendar: CalendarOfToday
  readonly window: RecorderWindow
  readonly tell: (event: RecordingEvent) => void
}

/** The one recording at a time, among all that it needs of the app. */
export function createSession(parts: SessionParts): RecordingSessionManager {
  const { app, folder, capture, diagnostics, events, saving, service, calendar, window, tell } =
    parts
  const { store } = saving
  return new RecordingSessionManager({
    capture,
    diagnostics,
    store,
    saver: saving,
    events,
    tell,
    inactivitySchedule: resolveInactivityScheduleFromEnv(),
    // Each recording gets a folder derived from its own session id, so two recordings never write
    // to the same one.
    createRecordingArtifactSession: (recordingSessionId) =>
      new RecordingArtifactSession({
        folder: getSessionFolder(folder, recordingSessionId),
        libraryPath: build.opusLibrary,
        openChannel: () => forkUtilityProcessChannel(app),
        onHeldUp: () => saving.alerts.tellSoundWaits(),
        // Passes on all arguments as they come, so the two signatures have to stay in step.
        onUnwritten: (...end) => saving.unwrittenSound.keep(...end)
      }),
    startLiveStream: ({ meetingId, recordingSessionId, startedAtMs }, listeners) =>
      service.startLiveStream({
        ...listeners,
        meetingId,
        recordingSessionId,
        transcriptStartedAtMs: startedAtMs,
        diagnostics
      }),
    // Tells the service of a meeting while it is still being recorded. It may return early without
    // harm to the record: pendingStart then stays in the store.
    startMeeting: async ({ id, owner, startedAt, pendingStart }) => {
      const { identity } = saving
      // The service files a meeting where its user is. Who has gone elsewhere since tells it when it is saved.
      if (!isSameMeetingOwner(owner, identity)) return
      const { calendarEvent = null } = pendingStart ?? {}
      const asking = new AbortController()
      // Bound to the identity just compared, unlike recordingProcedureClient, which asks for
      // whoever is signed in at the time.
      const meetings = new MeetingService(service.openClient(identity, asking.signal))
      const answer = await meetings.startMeeting({ id, startedAt, calendarEvent })
      asking.abort()
      // Noted whatever the service answered, since the event is being recorded either way.
      if (calendarEvent) calendar.noteRecorded(calendarEvent)
      // With CONFLICT the meeting counts as told, just as with success. After another failure
      // pendingStart is kept.
      if (!answer.success && answer.code !== "CONFLICT") return
      // Takes pendingStart out of the record and keeps its calendar event on the meeting itself,
      // which would otherwise be lost with it. The change works on the record as the store hands
      // it over, not on the values read before the call.
      await store.changeUnsavedMeeting(id, ({ pendingStart: _told, ...meeting }) => ({
        ...meeting,
        calendarEvent
      }))
    },
    // Without a key there is no calling app, and the calendar is asked with null.
    resolveCandidateCalendarEvent: (key) =>
      calendar.resolveCandidateCalendarEvent(key ? toCallingApp({ key }) : null),
    classifyClosingWords: (words) =>
      new MeetingService(service.recordingProcedureClient).classifyClosingWords(words),
    showPillState: (state) => window.showPillState(state),
    showDuration: (seconds) => window.showDuration(seconds),
    showLevels: (mic, system) => window.showLevels(mic, system),
    track: trackUnsafe,
    keepAwake: () => app.power.keepAwake("A meeting is being recorded")
  })
}
