import type { RecordingEvent } from "#shared/desktop/recording/rpc.ts"
import type { LiveStreamState, PillState } from "#shared/desktop/recording/states.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import type { TranscriptionDelta } from "#shared/service/liveTranscription.ts"
import type { MeetingDiagnostics } from "../diagnostics/index.ts"
import type { LiveStream } from "../live-transcription/index.ts"
import type { SoundCapture } from "../sound-capture/index.ts"
import type {
  RecordingArtifactSession,
  UnsavedMeeting,
  UnsavedMeetings,
  UnsavedMeetingSaver
} from "../unsaved-meetings/index.ts"
import type { ActiveRecording } from "./ActiveRecording.ts"
import type { InactivitySchedule } from "./endings/InactivityTimers.ts"
import type { RecordingEmitter } from "./recordingEvents.ts"

/** Who wants something of the recording. */
export type RecordingSource =
  | "tray"
  | "shortcut"
  | "recorder_window"
  | "main_window"
  | "inactivity_timeout"
  | "sleep"

export interface StartOptions {
  readonly calendarEvent?: CalendarPromptSnapshot
  /** In which the meeting is held, as far as that is known. */
  readonly meetingAppKey?: string
}

/** What a recording needs of the rest of the app. */
export interface RecordingHost {
  readonly capture: SoundCapture
  readonly diagnostics: MeetingDiagnostics
  readonly store: UnsavedMeetings
  readonly saver: Pick<UnsavedMeetingSaver, "hold" | "release">
  readonly events: RecordingEmitter
  readonly inactivitySchedule: InactivitySchedule
  readonly createRecordingArtifactSession: (recordingSessionId: string) => RecordingArtifactSession
  readonly startLiveStream: (
    recording: ActiveRecording,
    listeners: {
      readonly onTranscriptDelta: (delta: TranscriptionDelta, from: number) => void
      readonly onStateChange: (state: LiveStreamState) => void
      readonly onRateLimitReached: () => void
    }
  ) => LiveStream
  /** Tells the service, in its own time. */
  readonly startMeeting: (meeting: UnsavedMeeting) => Promise<void>
  readonly resolveCandidateCalendarEvent: (
    meetingAppKey: string | undefined
  ) => Promise<CalendarPromptSnapshot | null>
  readonly classifyClosingWords: (words: string) => Promise<boolean | null>
  readonly showPillState: (state: PillState) => void
  readonly showDuration: (seconds: number) => void
  /** Without `system` the others can't be heard. */
  readonly showLevels: (mic: Uint8Array | null, system: Uint8Array | null) => void
  readonly tell: (event: RecordingEvent) => void
  readonly track: (name: string, properties: Readonly<Record<string, unknown>>) => void
  /** The machine doesn't fall asleep by itself until the returned function is called. */
  readonly keepAwake: () => () => void
}
