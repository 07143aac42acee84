/*
 * Defines what is gathered about a recording: the counters of channels and connections, the bundle
 * that is stored and handed out, and the running form that adds the state for quiet runs and
 * writing. `createDiagnostics` starts the running form empty, it is then changed in place, and a
 * snapshot of its lasting fields becomes a bundle. Points in time are ISO texts in the bundle and
 * milliseconds in the running state.
 */
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"

export type DiagnosticLevel = "info" | "warn" | "error"
export type QuietCategory = "no_volume" | "low_volume"

export interface AudioChannelStats {
  capturedChunks: number
  sentChunks: number
  /**
   * A part of `capturedChunks`, which counts a chunk whether it was dropped or not.
   */
  droppedChunks: number
  droppedByReason: Record<string, number>
  /**
   * Chunks of 0 bytes, which count neither as silent nor as low in volume.
   */
  emptyChunks: number
  silentChunks: number
  lowVolumeChunks: number
  /**
   * Counts closed sections; one that still runs is missing here until it ends.
   */
  noVolumeSectionCount: number
  noVolumeSectionTotalMs: number
  lowVolumeSectionCount: number
  lowVolumeSectionTotalMs: number
  capturedBytes: number
  sentBytes: number
  firstCapturedAt: string | null
  lastCapturedAt: string | null
  firstSentAt: string | null
  lastSentAt: string | null
  firstDroppedAt: string | null
  lastDroppedAt: string | null
  lastDroppedReason: string | null
  lastDroppedSequenceNumber: number | null
  /**
   * The longest time between two chunks in a row, and 0 until there are two.
   */
  maxCaptureGapMs: number
  maxSendGapMs: number
  lastSequenceNumber: number | null
  /**
   * One more than the last captured number, so 41 gives 42.
   */
  nextSequenceNumber: number
}

/**
 * Has to build a new object on each call: channels that shared one, or its `droppedByReason`,
 * would mix their counts.
 */
export const createAudioChannelStats = (): AudioChannelStats => ({
  capturedChunks: 0,
  sentChunks: 0,
  droppedChunks: 0,
  droppedByReason: {},
  emptyChunks: 0,
  silentChunks: 0,
  lowVolumeChunks: 0,
  noVolumeSectionCount: 0,
  noVolumeSectionTotalMs: 0,
  lowVolumeSectionCount: 0,
  lowVolumeSectionTotalMs: 0,
  capturedBytes: 0,
  sentBytes: 0,
  firstCapturedAt: null,
  lastCapturedAt: null,
  firstSentAt: null,
  lastSentAt: null,
  firstDroppedAt: null,
  lastDroppedAt: null,
  lastDroppedReason: null,
  lastDroppedSequenceNumber: null,
  maxCaptureGapMs: 0,
  maxSendGapMs: 0,
  lastSequenceNumber: null,
  nextSequenceNumber: 0
})

export interface ReceivedCounts {
  meetingReady: number
  transcriptionDelta: number
  meetingDone: number
  error: number
  other: number
}

/** One connection to the live transcription, or one that never came about. */
export interface WebSocketAttempt extends ReceivedCounts {
  readonly id: string
  readonly startedAt: string
  sentMessages: number
  lastSentAt: string | null
  lastSentType: string | null
  errorCount: number
  /**
   * The text of the latest error, or the reason of the close if there was no error.
   */
  closeReason: string | null
  closedAt: string | null
}

export interface DiagnosticsSummary {
  startedAt: string | null
  stopRequestedAt: string | null
  stopSource: string | null
  stopReason: string | null
  autoEndConfirmationActiveAtStop: boolean | null
  /** As it was told last. */
  state: string | null
  finalStatus: string | null
  endedAt: string | null
  durationSeconds: number | null
  finalizationReason: string | null
  finalizationDurationMs: number | null
  /** Of the end: seconds between the last words and the last sound. */
  tailGapSeconds: number | null
  audioInTailGapSeconds: number | null
  audioOutTailGapSeconds: number | null
  transcriptSegments: number | null
  transcriptChars: number | null
  micMissingMs: number | null
  systemMissingMs: number | null
  unexpectedWsCloseCount: number
}

export interface TimelineEvent {
  readonly at: string
  /** Since the recording began. Null where that is not known. */
  readonly elapsedMs: number | null
  readonly level: DiagnosticLevel
  readonly name: string
  readonly details: unknown
}

/** What is written down of a recording, and handed to whoever looks into it. */
export interface DiagnosticsBundle {
  /**
   * `DiagnosticsFiles` reads back just the files with this number, so raising it makes stored
   * bundles come back as null unless that check is widened, too.
   */
  readonly schemaVersion: 1
  readonly generatedAt: string
  readonly meetingId: string
  readonly recordingSessionId: string | null
  readonly app: Readonly<Record<string, unknown>>
  readonly summary: DiagnosticsSummary
  readonly audio: Readonly<Record<DesktopAudioChannel, AudioChannelStats>>
  readonly webSocketAttempts: readonly WebSocketAttempt[]
  readonly timeline: readonly TimelineEvent[]
}

export interface QuietRun {
  readonly category: QuietCategory
  readonly startedAtMs: number
  /**
   * The gap to the next chunk is measured from here, not from the start of the run.
   */
  lastChunkAtMs: number
  chunkCount: number
}

/** A bundle that grows, with what is needed to write it. */
export interface RunningDiagnostics {
  readonly meetingId: string
  recordingSessionId: string | null
  /**
   * `readonly` holds for the reference; the fields within are changed in place.
   */
  readonly summary: DiagnosticsSummary
  readonly audio: Record<DesktopAudioChannel, AudioChannelStats>
  readonly webSocketAttempts: WebSocketAttempt[]
  readonly timeline: TimelineEvent[]
  readonly quietRuns: Record<DesktopAudioChannel, QuietRun | null>
  readonly startedAtMs: number | null
  lastUpdatedAtMs: number
  /**
   * Null until a write has worked, then the time from which the interval to the next one is
   * counted.
   */
  lastPersistedAtMs: number | null
  /**
   * Set while a write waits. No second timer is started as long as it is.
   */
  persistTimeout: NodeJS.Timeout | null
  /**
   * The end of the chain of writes. It begins resolved, so the first write has something to wait
   * for.
   */
  persistPromise: Promise<void>
}

/**
 * `atMs` gives the entry an age for the eviction even where `startedAtMs` is unknown and stays
 * null.
 */
export const createDiagnostics = ({
  meetingId,
  recordingSessionId,
  startedAtMs,
  atMs
}: {
  readonly meetingId: string
  readonly recordingSessionId: string | null
  readonly startedAtMs: number | null
  readonly atMs: number
}): RunningDiagnostics => ({
  meetingId,
  recordingSessionId,
  summary: {
    startedAt: startedAtMs === null ? null : toTime(startedAtMs),
    stopRequestedAt: null,
    stopSource: null,
    stopReason: null,
    autoEndConfirmationActiveAtStop: null,
    state: null,
    finalStatus: null,
    endedAt: null,
    durationSeconds: null,
    finalizationReason: null,
    finalizationDurationMs: null,
    tailGapSeconds: null,
    audioInTailGapSeconds: null,
    audioOutTailGapSeconds: null,
    transcriptSegments: null,
    transcriptChars: null,
    micMissingMs: null,
    systemMissingMs: null,
    unexpectedWsCloseCount: 0
  },
  audio: { audio_in: createAudioChannelStats(), audio_out: createAudioChannelStats() },
  webSocketAttempts: [],
  timeline: [],
  quietRuns: { audio_in: null, audio_out: null },
  startedAtMs,
  lastUpdatedAtMs: atMs,
  lastPersistedAtMs: null,
  persistTimeout: null,
  persistPromise: Promise.resolve()
})

/**
 * Gives UTC with milliseconds, so 1,500 ends in 00:00:01.500Z. Throws a `RangeError` for NaN or a
 * time beyond the range of `Date`.
 */
export const toTime = (ms: number): string => new Date(ms).toISOString()
