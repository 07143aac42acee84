import { randomUUID } from "node:crypto"
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import type { LiveStream } from "../live-transcription/index.ts"
import type { RecordingArtifactSession, RecordingOwner } from "../unsaved-meetings/index.ts"
import type { AudioLoss } from "./AudioLoss.ts"
import type { InactivityTimers } from "./endings/InactivityTimers.ts"

interface Beginning {
  readonly owner: RecordingOwner
  readonly startedAtMs: number
  readonly calendarEvent: CalendarPromptSnapshot | null
  readonly inactivity: InactivityTimers
  readonly audioLoss: AudioLoss
}

/** All that belongs to one recording. The next one begins with nothing of it. */
export class ActiveRecording {
  readonly meetingId = randomUUID()
  readonly recordingSessionId = randomUUID()
  readonly startedAtMs: number
  readonly inactivity: InactivityTimers
  readonly audioLoss: AudioLoss
  owner: RecordingOwner
  calendarEvent: CalendarPromptSnapshot | null
  /** What somebody has typed, or nothing yet. */
  pendingTitle: string | null = null
  titleEdited = false
  /** In milliseconds since 1970. */
  othersFirstSpokeAtMs: number | null = null
  recordingArtifactSession: RecordingArtifactSession | null = null
  liveStream: LiveStream | null = null
  /** The service was told of it, or could not be. */
  isIntroduced = false
  hasWarnedOfMaxDuration = false
  isAwaitingTranscriptAfterInactivity = false
  inactivityWarningCount = 0
  isSystemAudioAvailable = true
  readonly #audioChunkSequenceNumbers: Record<DesktopAudioChannel, number> = {
    audio_in: 0,
    audio_out: 0
  }

  constructor({ owner, startedAtMs, calendarEvent, inactivity, audioLoss }: Beginning) {
    this.owner = owner
    this.startedAtMs = startedAtMs
    this.calendarEvent = calendarEvent
    this.inactivity = inactivity
    this.audioLoss = audioLoss
  }

  /** Each frame takes one, sent or not: it tells the frame's place in the recording. */
  takeSequenceNumber(channel: DesktopAudioChannel): number {
    const number = this.#audioChunkSequenceNumbers[channel]
    this.#audioChunkSequenceNumbers[channel] += 1
    return number
  }
}

/** Where the one recording stands. */
export type Phase =
  | { readonly status: "none" | "starting" | "stopping" | "finalizing" }
  | {
      readonly status: "recording"
      /** From which the duration counts, by the clock of `performance`, which nobody sets. A pause moves it. */
      readonly startTime: number
      lastSystemChunk: Uint8Array | null
      lastDataTimestamp: number
      retryTimeoutId: NodeJS.Timeout | null
      isSystemCaptureActive: boolean
      captureRetryCount: number
      isRetryInProgress: boolean
    }
  | { readonly status: "paused" | "auto_end_confirmation"; readonly pausedElapsedMs: number }
  | { readonly status: "error"; readonly error: unknown }

export type RecordingPhase = Extract<Phase, { readonly status: "recording" }>
