/*
 * Gathers counters, connection attempts and a timeline of each meeting in memory and writes
 * snapshots of them to the disk. `startMeetingDiagnostics` or `getOrCreateDiagnostics` has to come
 * first, as the record methods do nothing for a meeting that isn't in the map. Events and captured
 * chunks pass through `#noteChange`, which sets a timer or writes at once. Writes of one meeting
 * are chained, so they land in order. `settle` starts the writes that still wait for a timer and
 * waits for them.
 */
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import { advanceQuietSection, closeQuietSection } from "./advanceQuietSection.ts"
import {
  createDiagnostics,
  toTime,
  type DiagnosticLevel,
  type DiagnosticsBundle,
  type DiagnosticsSummary,
  type QuietCategory,
  type ReceivedCounts,
  type RunningDiagnostics
} from "./bundle.ts"
import { DiagnosticsFiles } from "./DiagnosticsFiles.ts"
import { sanitizeDiagnosticValue } from "./sanitizeDiagnosticValue.ts"

const MAX_MEETING_DIAGNOSTICS = 10
/**
 * At 2001 events the one at index 1000 is removed: the first 1000 stay, followed by the latest
 * 1000.
 */
const MAX_TIMELINE_EVENTS = 2000
/**
 * Changes within this time share one write, and the minimum interval spaces the writes further
 * while a recording goes on. Immediate events heed neither.
 */
const PERSIST_DEBOUNCE_MS = 2000
const PERSIST_MIN_INTERVAL_MS = 30_000

interface OfMeeting {
  readonly meetingId: string | null
}

interface OfAttempt extends OfMeeting {
  readonly wsAttemptId: string | null
  readonly atMs?: number
}

/** How the end of a recording went. What isn't told stays unknown. */
export interface MeetingEnd extends OfMeeting, Partial<Omit<DiagnosticsSummary, "startedAt">> {
  readonly finalStatus: string
  readonly endedAtMs: number
}

/**
 * What happened while meetings were recorded, for those who look for a fault afterwards. It never gets in the way of
 * the recording: what is told of an unknown meeting, or can't be written, is forgotten.
 */
export class MeetingDiagnostics {
  readonly #files: DiagnosticsFiles
  readonly #app: Readonly<Record<string, unknown>>
  /**
   * An entry stays after its meeting has finished, so late events still count, until
   * `#evictOldDiagnostics` drops it or a new start replaces it.
   */
  readonly #diagnosticsByMeetingId = new Map<string, RunningDiagnostics>()

  constructor({
    folder,
    app
  }: {
    readonly folder: string
    readonly app: { readonly version: string; readonly isPackaged: boolean }
  }) {
    this.#files = new DiagnosticsFiles(folder)
    this.#app = { ...app, platform: process.platform, arch: process.arch }
  }

  /** Of now, or as the last run has left it. */
  async getMeetingDiagnostics(meetingId: string): Promise<DiagnosticsBundle | null> {
    // Memory comes first, since the file may lag behind by a waiting write.
    const diagnostics = this.#diagnosticsByMeetingId.get(meetingId)
    if (diagnostics) return this.#cloneDiagnostics(diagnostics)
    return this.#files.readPersistedDiagnosticsBundle(meetingId)
  }

  startMeetingDiagnostics({
    meetingId,
    recordingSessionId,
    startedAtMs
  }: {
    readonly meetingId: string
    readonly recordingSessionId: string
    readonly startedAtMs: number
  }): void {
    // A start replaces an entry of the same id with empty counters. It must be kept before the
    // event is added, because `#addEvent` finds it by id.
    this.#keep(createDiagnostics({ meetingId, recordingSessionId, startedAtMs, atMs: startedAtMs }))
    this.#addEvent(meetingId, "recording.started", {
      atMs: startedAtMs,
      details: { recordingSessionId },
      isImmediate: true
    })
  }

  /** For a meeting of an earlier run that goes on in this one, too. */
  getOrCreateDiagnostics({
    meetingId,
    recordingSessionId = null,
    atMs = Date.now()
  }: OfMeeting & {
    readonly recordingSessionId?: string | null
    readonly atMs?: number
  }): RunningDiagnostics | null {
    if (meetingId === null) return null
    // An entry that exists keeps its counters, and just a missing session id is filled in. A new
    // one has no start time, so its events get a null `elapsedMs`.
    const known = this.#diagnosticsByMeetingId.get(meetingId)
    if (known) {
      known.recordingSessionId ??= recordingSessionId
      return known
    }
    return this.#keep(createDiagnostics({ meetingId, recordingSessionId, startedAtMs: null, atMs }))
  }

  recordMeetingDiagnosticsEvent({
    meetingId,
    name,
    level,
    atMs,
    details
  }: OfMeeting & {
    readonly name: string
    readonly level?: DiagnosticLevel
    readonly atMs?: number
    readonly details?: Readonly<Record<string, unknown>>
  }): void {
    this.#addEvent(meetingId, name, { level, atMs, details })
  }

  recordMeetingStateChange({ meetingId, state }: OfMeeting & { readonly state: string }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics || diagnostics.summary.state === state) return
    diagnostics.summary.state = state
    this.#addEvent(meetingId, "recording.state_changed", { details: { state } })
  }

  recordMeetingStopRequested({
    meetingId,
    requestedAtMs,
    source,
    reason,
    autoEndConfirmationActive
  }: OfMeeting & {
    readonly requestedAtMs: number
    readonly source: string | null
    readonly reason: string | null
    readonly autoEndConfirmationActive: boolean
  }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    Object.assign(diagnostics.summary, {
      stopRequestedAt: toTime(requestedAtMs),
      stopSource: source,
      stopReason: reason,
      autoEndConfirmationActiveAtStop: autoEndConfirmationActive
    } satisfies Partial<DiagnosticsSummary>)
    this.#addEvent(meetingId, "recording.stop_requested", {
      atMs: requestedAtMs,
      details: { source, reason, autoEndConfirmationActive },
      isImmediate: true
    })
  }

  recordMeetingWSConnecting({ meetingId, wsAttemptId, atMs = Date.now() }: OfAttempt): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    // Without an id, later calls couldn't find the attempt again.
    if (!diagnostics || wsAttemptId === null) return
    diagnostics.webSocketAttempts.push({
      id: wsAttemptId,
      startedAt: toTime(atMs),
      sentMessages: 0,
      lastSentAt: null,
      lastSentType: null,
      errorCount: 0,
      closeReason: null,
      closedAt: null,
      meetingReady: 0,
      transcriptionDelta: 0,
      meetingDone: 0,
      error: 0,
      other: 0
    })
    // No timeline event is added here, so the change has to be noted separately to get written.
    this.#noteChange(diagnostics, atMs)
  }

  recordMeetingWSError({
    meetingId,
    wsAttemptId,
    error,
    atMs = Date.now(),
    isUnexpectedClose
  }: OfAttempt & { readonly error: string; readonly isUnexpectedClose: boolean }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    // Whether this is a loss has to be decided before `closedAt` is filled in below, or no known
    // attempt would count. Two unexpected errors on one open attempt give an `errorCount` of 2 but
    // add 1 to `unexpectedWsCloseCount`. Where no attempt matches, each unexpected close counts.
    const attempt = findAttempt(diagnostics, wsAttemptId)
    // An attempt whose end was told before is no further loss.
    const shouldIncrementUnexpectedWsCloseCount = isUnexpectedClose && !attempt?.closedAt
    if (attempt) {
      attempt.errorCount += 1
      attempt.closeReason = error
      attempt.closedAt ??= toTime(atMs)
    }
    if (shouldIncrementUnexpectedWsCloseCount) diagnostics.summary.unexpectedWsCloseCount += 1
    this.#addEvent(meetingId, "ws.error", {
      level: "error",
      atMs,
      details: { wsAttemptId, error, isUnexpectedClose },
      isImmediate: true
    })
  }

  recordMeetingWSClosed({
    meetingId,
    wsAttemptId,
    reason,
    atMs = Date.now(),
    isUnexpectedClose
  }: OfAttempt & { readonly reason: string; readonly isUnexpectedClose: boolean }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    const attempt = findAttempt(diagnostics, wsAttemptId)
    // Both keep what is there: if an error came first, its time and text remain, and the close
    // shows just in the timeline.
    if (attempt) {
      attempt.closedAt ??= toTime(atMs)
      attempt.closeReason ??= reason
    }
    this.#addEvent(meetingId, "ws.closed", {
      atMs,
      details: { wsAttemptId, reason, isUnexpectedClose }
    })
  }

  recordMeetingWSMessageReceived({
    meetingId,
    wsAttemptId,
    type
  }: OfAttempt & { readonly type: string }): void {
    // Counts without an event or a scheduled write: the numbers reach the disk with the next
    // snapshot.
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    const attempt = diagnostics && findAttempt(diagnostics, wsAttemptId)
    if (attempt) incrementReceivedCount(attempt, type)
  }

  recordMeetingWSMessageSent({
    meetingId,
    wsAttemptId,
    sentAtMs,
    message
  }: OfMeeting & {
    readonly wsAttemptId: string | null
    readonly sentAtMs: number
    readonly message: { readonly type: string }
  }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    const attempt = diagnostics && findAttempt(diagnostics, wsAttemptId)
    if (!attempt) return
    attempt.sentMessages += 1
    attempt.lastSentAt = toTime(sentAtMs)
    attempt.lastSentType = message.type
  }

  /** A chunk on its way to the live transcription. `dropReason` tells why it was not sent. */
  recordAudioChunkCaptured({
    meetingId,
    channel,
    capturedAtMs,
    byteLength,
    sequenceNumber,
    category,
    dropReason
  }: OfMeeting & {
    readonly channel: DesktopAudioChannel
    readonly capturedAtMs: number
    readonly byteLength: number
    readonly sequenceNumber: number
    readonly category: QuietCategory | null
    readonly dropReason: string | null
  }): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    const stats = diagnostics.audio[channel]
    const at = toTime(capturedAtMs)
    stats.capturedChunks += 1
    stats.capturedBytes += byteLength
    // The gap has to be taken before `lastCapturedAt` moves on, else it would be 0. Chunks at
    // 10:00:00.000 and 10:00:00.250 give 250 ms.
    stats.maxCaptureGapMs = Math.max(stats.maxCaptureGapMs, gapSince(stats.lastCapturedAt, at))
    stats.firstCapturedAt ??= at
    stats.lastCapturedAt = at
    stats.lastSequenceNumber = sequenceNumber
    stats.nextSequenceNumber = sequenceNumber + 1
    // A chunk falls under one heading at most: an empty one counts as empty, whatever its category
    // is.
    if (byteLength === 0) stats.emptyChunks += 1
    else if (category === "no_volume") stats.silentChunks += 1
    else if (category === "low_volume") stats.lowVolumeChunks += 1
    if (dropReason !== null) {
      stats.droppedChunks += 1
      stats.droppedByReason[dropReason] = (stats.droppedByReason[dropReason] ?? 0) + 1
      stats.firstDroppedAt ??= at
      stats.lastDroppedAt = at
      stats.lastDroppedReason = dropReason
      stats.lastDroppedSequenceNumber = sequenceNumber
    }
    // Dropped chunks take part, too, so quiet sections follow what was captured and not what was
    // sent.
    advanceQuietSection({ diagnostics, channel, capturedAtMs, category })
    this.#noteChange(diagnostics, capturedAtMs)
  }

  recordAudioChunkSent({
    meetingId,
    channel,
    sentAtMs,
    byteLength
  }: OfMeeting & {
    readonly channel: DesktopAudioChannel
    readonly sentAtMs: number
    readonly byteLength: number
    readonly sequenceNumber: number
  }): void {
    const stats = this.#getRecordingDiagnostics(meetingId)?.audio[channel]
    if (!stats) return
    const at = toTime(sentAtMs)
    stats.sentChunks += 1
    stats.sentBytes += byteLength
    stats.maxSendGapMs = Math.max(stats.maxSendGapMs, gapSince(stats.lastSentAt, at))
    stats.firstSentAt ??= at
    stats.lastSentAt = at
  }

  finishMeetingDiagnostics({ meetingId, endedAtMs, ...summary }: MeetingEnd): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    // A quiet section enters the totals when it closes, so one that lasts to the end has to be
    // closed here, before a snapshot is taken.
    for (const channel of ["audio_in", "audio_out"] as const)
      closeQuietSection(diagnostics, channel)
    // What the caller left out isn't in `summary` and keeps its earlier value. `endedAt` comes
    // last and wins.
    Object.assign(diagnostics.summary, summary, { endedAt: toTime(endedAtMs) })
    this.#addEvent(meetingId, "recording.finished", {
      atMs: endedAtMs,
      details: { finalStatus: summary.finalStatus }
    })
  }

  /** Waits until all that was told is on the disk. */
  async settle(): Promise<void> {
    const all = [...this.#diagnosticsByMeetingId.values()]
    // A timer stands for changes not yet handed over. The promises are read after this loop, so
    // the writes started here are waited for, too. A failed write doesn't reject.
    for (const diagnostics of all) {
      if (diagnostics.persistTimeout) this.#persistMeetingDiagnostics(diagnostics, Date.now())
    }
    await Promise.all(all.map(({ persistPromise }) => persistPromise))
  }

  #getRecordingDiagnostics(meetingId: string | null): RunningDiagnostics | undefined {
    return meetingId === null ? undefined : this.#diagnosticsByMeetingId.get(meetingId)
  }

  #keep(diagnostics: RunningDiagnostics): RunningDiagnostics {
    // A waiting write of the replaced entry would otherwise put its old data into the same file
    // later.
    cancelWrite(this.#diagnosticsByMeetingId.get(diagnostics.meetingId))
    this.#diagnosticsByMeetingId.set(diagnostics.meetingId, diagnostics)
    this.#evictOldDiagnostics()
    return diagnostics
  }

  #evictOldDiagnostics(): void {
    while (this.#diagnosticsByMeetingId.size > MAX_MEETING_DIAGNOSTICS) {
      // The entry whose last change lies furthest back goes, whether its meeting has finished or
      // not.
      const oldest = [...this.#diagnosticsByMeetingId.values()].reduce((a, b) =>
        b.lastUpdatedAtMs < a.lastUpdatedAtMs ? b : a
      )
      cancelWrite(oldest)
      this.#diagnosticsByMeetingId.delete(oldest.meetingId)
    }
  }

  #addEvent(
    meetingId: string | null,
    name: string,
    {
      level = "info",
      atMs = Date.now(),
      details = {},
      isImmediate = false
    }: {
      readonly level?: DiagnosticLevel | undefined
      readonly atMs?: number | undefined
      readonly details?: Readonly<Record<string, unknown>> | undefined
      readonly isImmediate?: boolean
    }
  ): void {
    const diagnostics = this.#getRecordingDiagnostics(meetingId)
    if (!diagnostics) return
    const { startedAtMs, timeline } = diagnostics
    // With a start at 1,000 and an event at 4,500, `elapsedMs` is 3,500. Details are sanitized
    // before they are stored, so snapshots and files hold just that form.
    timeline.push({
      at: toTime(atMs),
      elapsedMs: startedAtMs === null ? null : atMs - startedAtMs,
      level,
      name,
      details: sanitizeDiagnosticValue(details)
    })
    // The beginning tells more than what came in a long outage.
    if (timeline.length > MAX_TIMELINE_EVENTS) timeline.splice(MAX_TIMELINE_EVENTS / 2, 1)
    this.#noteChange(diagnostics, atMs, isImmediate)
  }

  #noteChange(diagnostics: RunningDiagnostics, atMs: number, isImmediate = false): void {
    // Events can be told late with an older time; `Math.max` keeps them from making the entry look
    // older to the eviction.
    diagnostics.lastUpdatedAtMs = Math.max(diagnostics.lastUpdatedAtMs, atMs)
    this.#scheduleDiagnosticsPersist(diagnostics, atMs, isImmediate)
  }

  #scheduleDiagnosticsPersist(
    diagnostics: RunningDiagnostics,
    atMs: number,
    isImmediate: boolean
  ): void {
    if (isImmediate) {
      this.#persistMeetingDiagnostics(diagnostics, atMs)
      return
    }
    // The waiting timer takes its snapshot when it fires, so it covers this change, too.
    // Restarting it would put off the write for as long as chunks keep coming.
    if (diagnostics.persistTimeout) return
    const { lastPersistedAtMs } = diagnostics
    // With the last write at 100,000 and a change at 110,000, the timer waits the 20,000 ms that
    // are left. At 129,000 just 1,000 are left, so the debounce of 2,000 applies, as it does
    // before the first write, where `restMs` is 0.
    const restMs =
      lastPersistedAtMs === null ? 0 : lastPersistedAtMs + PERSIST_MIN_INTERVAL_MS - atMs
    // `unref` lets the process end while a write waits, so `settle` has to run before that to get
    // it onto the disk.
    diagnostics.persistTimeout = setTimeout(
      () => this.#persistMeetingDiagnostics(diagnostics, Date.now()),
      Math.max(PERSIST_DEBOUNCE_MS, restMs)
    ).unref()
  }

  #persistMeetingDiagnostics(diagnostics: RunningDiagnostics, persistedAtMs: number): void {
    // Needed even when the timer itself has called: its handle must become null, or no later
    // change would be scheduled.
    cancelWrite(diagnostics)
    // Taken before any waiting, so each write holds the state of the moment it was asked for.
    const snapshot = this.#cloneDiagnostics(diagnostics)
    const earlier = diagnostics.persistPromise
    diagnostics.persistPromise = (async () => {
      // Otherwise two writes of one meeting could overlap and the older snapshot land last.
      // `earlier` doesn't reject, as each write catches its own failure.
      await earlier
      try {
        await this.#files.write(snapshot)
        diagnostics.lastPersistedAtMs = persistedAtMs
      } catch {
        // The next change writes again.
      }
    })()
  }

  /** As it stands now: later changes don't reach it. */
  #cloneDiagnostics({
    meetingId,
    recordingSessionId,
    summary,
    audio,
    webSocketAttempts,
    timeline
  }: RunningDiagnostics): DiagnosticsBundle {
    // Fields are picked one by one, since `structuredClone` would throw on the timer and the
    // promise of `RunningDiagnostics`.
    return structuredClone({
      schemaVersion: 1,
      generatedAt: new Date().toISOString(),
      meetingId,
      recordingSessionId,
      app: this.#app,
      summary,
      audio: { audio_in: audio.audio_in, audio_out: audio.audio_out },
      webSocketAttempts,
      timeline
    })
  }
}

function cancelWrite(diagnostics: RunningDiagnostics | undefined): void {
  if (!diagnostics?.persistTimeout) return
  clearTimeout(diagnostics.persistTimeout)
  // The null tells `settle` and the scheduling that nothing waits.
  diagnostics.persistTimeout = null
}

/**
 * Where an id repeats, the latest attempt is meant. A null id matches none.
 */
const findAttempt = ({ webSocketAttempts }: RunningDiagnostics, wsAttemptId: string | null) =>
  webSocketAttempts.findLast(({ id }) => id === wsAttemptId)

const receivedNames: Readonly<Record<string, keyof ReceivedCounts>> = {
  "meeting.ready": "meetingReady",
  "transcription.delta": "transcriptionDelta",
  "meeting.done": "meetingDone",
  error: "error"
}

/**
 * `Object.hasOwn` keeps a type such as "toString" from finding an inherited property: it counts as
 * `other`, while "meeting.ready" adds to `meetingReady`.
 */
function incrementReceivedCount(counts: ReceivedCounts, type: string): void {
  counts[Object.hasOwn(receivedNames, type) ? receivedNames[type]! : "other"] += 1
}

/**
 * 0 for the first chunk, and also when the clock has gone back.
 */
const gapSince = (earlier: string | null, at: string): number =>
  earlier === null ? 0 : Math.max(0, Date.parse(at) - Date.parse(earlier))
