/*
 * Carries one recording from start to finish: it opens the capture, passes audio frames to the
 * artifact session and the live stream, and tells the app about changes of state. `#phase` says
 * what is going on and `#recording` holds the data of the meeting. `#transitionInProgress` keeps
 * starts, pauses, resumes and stops from overlapping; it is taken before the capture is touched
 * and given back in a finally block. A stop counts as done once the sound has ended. The finishing
 * work goes on as `#pendingEnd`, and the next recording may begin meanwhile.
 */
import type { RecordingEvent, StartRefusal } from "#shared/desktop/recording/rpc.ts"
import type { LiveStreamState, PillState, RecorderState } from "#shared/desktop/recording/states.ts"
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptionDelta } from "#shared/service/liveTranscription.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { computeChunkStats } from "../sound-capture/index.ts"
import { applyIdentityReport, type IdentityReport } from "../unsaved-meetings/index.ts"
import { ActiveRecording, type Phase, type RecordingPhase } from "./ActiveRecording.ts"
import { AudioLoss, type AudioLossSource } from "./AudioLoss.ts"
import { CaptureHealth } from "./CaptureHealth.ts"
import { createUnsavedMeeting } from "./createUnsavedMeeting.ts"
import { describeMeeting } from "./describeMeeting.ts"
import { endUnsavedMeeting } from "./endings/endUnsavedMeeting.ts"
import { finishRecording, type RecordingStop } from "./endings/finishRecording.ts"
import { handleInactivityWarning } from "./endings/handleInactivityWarning.ts"
import { InactivityTimers } from "./endings/InactivityTimers.ts"
import { judgeMeetingEnd } from "./endings/judgeMeetingEnd.ts"
import { getLiveStreamDropReason, toPillState, toRecordingPillState } from "./pillStates.ts"
import { createAudioLevelsInterval, createDurationInterval } from "./progressIntervals.ts"
import { MAX_RECORDING_DURATION, RECORDING_FLOW } from "./recordingConstants.ts"
import type { RecordingHost, RecordingSource, StartOptions } from "./RecordingHost.ts"

const log = getLogger("recording")

export interface EndRequest {
  readonly kind: "account_change"
  readonly reason: "other_user_signed_in"
}

/** The one recording that can run at a time. */
export class RecordingSessionManager {
  readonly #host: RecordingHost
  readonly #captureHealth: CaptureHealth
  /**
   * Outlives `#recording`: after a stop it goes on from finalizing to none while `#recording` is
   * null already, and after a failed start it stays at error. Neither field can be worked out from
   * the other.
   */
  #phase: Phase = { status: "none" }
  #recording: ActiveRecording | null = null
  #latestIdentityReport: IdentityReport | null = null
  /** A start, pause, resume or stop that is being carried out. */
  #transitionInProgress: PromiseWithResolvers<void> | null = null
  /**
   * Filled on entering the recording phase and emptied by `#stopIntervals`, which also calls
   * `#letSleep`. The two are given up together.
   */
  #intervals: NodeJS.Timeout[] = []
  #letSleep: (() => void) | null = null
  #pendingEnd: Promise<void> | null = null
  /**
   * The last state that was sent. It keeps the outcome of a finished meeting, so
   * `getCurrentEvents` asks the phase first and shows null when that is none.
   */
  #state: RecorderState | null = null
  /** Whose recording the state is of. */
  #stateUserId: string | null = null

  constructor(host: RecordingHost) {
    this.#host = host
    this.#captureHealth = new CaptureHealth(host, () => this.#getRecordingPhase())
  }

  /**
   * True from the first steps of a start until the sound of a stop has ended. While the meeting is
   * being finalized it is false again, which lets the next recording begin.
   */
  isActive(): boolean {
    return this.#recording !== null
  }
  isRecording(): boolean {
    return this.#phase.status === "recording"
  }
  isPaused(): boolean {
    return this.#phase.status === "paused"
  }
  isAutoEndConfirmation(): boolean {
    return this.#phase.status === "auto_end_confirmation"
  }
  isStopping(): boolean {
    return this.#phase.status === "stopping"
  }
  isFinalizing(): boolean {
    return this.#phase.status === "finalizing"
  }
  isError(): boolean {
    return this.#phase.status === "error"
  }

  /** What the desktop's menus and the watch over the microphone have to know. Null when nothing is recorded. */
  getMeetingRecordingState(): Exclude<Phase["status"], "none" | "starting" | "stopping"> | null {
    // Starting and stopping give null as well, though `#recording` is set then. Finalizing and
    // error are passed on, though the recording may be gone by then.
    const { status } = this.#phase
    return status === "none" || status === "starting" || status === "stopping" ? null : status
  }

  getMeetingId(): string | null {
    return this.#recording?.meetingId ?? null
  }

  /** What goes on after a stop, until the saver has the meeting. */
  getPendingRecordingEnd(): Promise<void> | null {
    return this.#pendingEnd
  }

  /**
   * Pauses don't count. While recording, the time runs from a start that was moved forward past
   * the pauses; while paused, it is the stored value. Starting, stopping, finalizing, error and
   * none have no time and give 0, so whoever needs the length must read it before the phase
   * changes.
   */
  getRecordingDurationMs(): number {
    const phase = this.#phase
    if (phase.status === "recording") return performance.now() - phase.startTime
    return "pausedElapsedMs" in phase ? phase.pausedElapsedMs : 0
  }

  /** From one segment on. */
  getTranscript(from = 0): readonly LiveTranscriptSegment[] {
    return this.#recording?.liveStream?.getTranscript(from) ?? []
  }

  /** All that a window has to know that has just opened. */
  getCurrentEvents(): readonly RecordingEvent[] {
    const { liveStream } = this.#recording ?? {}
    // Seconds are rounded down, so 61_900 ms shows as 61. `from: 0` marks the whole transcript as
    // changed, since a new window has none of it yet.
    return [
      this.#describeState(this.#phase.status === "none" ? null : this.#state),
      { _tag: "DurationChanged", seconds: Math.floor(this.getRecordingDurationMs() / 1000) },
      ...(liveStream ? [{ _tag: "LiveStreamChanged", state: liveStream.getState() } as const] : []),
      { _tag: "TranscriptChanged", from: 0 }
    ]
  }

  async startRecording(source: RecordingSource, options: StartOptions = {}): Promise<boolean> {
    return (await this.begin(source, options)) === null
  }

  /** Null when it records, or else why it doesn't. */
  async begin(source: RecordingSource, options: StartOptions = {}): Promise<StartRefusal | null> {
    // Whoever has just ended one meeting may sit in the next already.
    if (this.isStopping()) await this.#transitionInProgress?.promise
    // No await stands between this check and the lines that set `#recording` and
    // `#transitionInProgress`. Of two starts that waited for the same stop, the first to wake
    // takes both fields and the second is refused here.
    if (this.#recording || this.#transitionInProgress) {
      this.#reportIgnoredAction("start", "already_recording", source)
      return "already_recording"
    }
    const identity = this.#latestIdentityReport
    if (!identity) return "signed_out"
    const startedAtMs = Date.now()
    const { events, inactivitySchedule } = this.#host
    // The callbacks name `recording` before it is assigned. That works as long as neither
    // constructor calls them at once; they may run only after this statement is done.
    const recording: ActiveRecording = new ActiveRecording({
      owner: identity,
      startedAtMs,
      calendarEvent: options.calendarEvent ?? null,
      inactivity: new InactivityTimers(inactivitySchedule, {
        onWarning: () =>
          handleInactivityWarning(this.#host, recording, this.getRecordingDurationMs()),
        onTimeout: (autoStopMs) => events.emit("inactivity-timeout", { autoStopMs })
      }),
      audioLoss: new AudioLoss(startedAtMs, (...loss) => this.#recordAudioLoss(recording, ...loss))
    })
    this.#recording = recording
    this.#stateUserId = identity.userId
    this.#transitionInProgress = Promise.withResolvers()
    try {
      this.#setPhase({ status: "starting" })
      this.#sendState("starting")
      createUnsavedMeeting(this.#host, recording)
      // The unsaved meeting is created before this, because frames can come in as soon as the
      // capture has its callback. `#takeFrame` doesn't ask for the phase, so what arrives before
      // the recording phase is kept too.
      const result = await this.#resumeCapture(recording)
      if (!result) {
        this.#failStart(recording, new Error("No microphone"))
        return "no_microphone"
      }
      this.#enterRecording(recording, 0, result.lastDataTimestamp, result.systemAudioAvailable)
      // The service may take its time: the meeting is on the disk.
      void this.#introduce(recording, options)
      return null
    } catch (error) {
      this.#failStart(recording, error)
      return "failed"
    } finally {
      this.#endTransition()
    }
  }

  async pauseRecording(source: RecordingSource): Promise<void> {
    await this.#suspendCapture("paused", source)
  }

  /** The user is asked whether the meeting is over. */
  async confirmEnd(source: RecordingSource): Promise<void> {
    await this.#suspendCapture("auto_end_confirmation", source)
    if (this.isAutoEndConfirmation()) this.#emitAutoEndAnalyticsEvent("shown", { source })
  }

  /** Of a recording that is paused: whether it goes on at all. */
  askForEnd(): void {
    const phase = this.#phase
    if (phase.status !== "paused") return
    // The spread carries `pausedElapsedMs` over, so a later resume goes on from the same time. The
    // capture is closed already in a pause, and only the status has to change.
    this.#setPhase({ ...phase, status: "auto_end_confirmation" })
    this.#sendState("auto_end_confirmation")
    this.#emitAutoEndAnalyticsEvent("shown", {})
  }

  /** False when it has to stay paused, for want of a microphone. */
  async resumeRecording(source: RecordingSource): Promise<boolean> {
    const phase = this.#phase
    const recording = this.#recording
    if (!recording || !("pausedElapsedMs" in phase) || this.#transitionInProgress) {
      // The answer is true here as well, because false stands for a missing microphone alone. True
      // therefore doesn't prove that this call has resumed anything.
      this.#reportIgnoredAction("resume", "not_paused", source)
      return true
    }
    this.#transitionInProgress = Promise.withResolvers()
    try {
      // Set before the capture opens, since a loss can be dated back to before the resume. Resumed
      // at 50_000, with the microphone missing since 49_000 and back at 53_000, the loss is 3_000
      // and not 4_000.
      recording.audioLoss.recordingSinceMs = Date.now()
      const result = await this.#resumeCapture(recording)
      if (!result) {
        log.warn("Recording could not go on: no microphone")
        // The phase was never left, so its own status is sent again: windows and pill go back to
        // the pause or to the question.
        this.#sendState(phase.status)
        return false
      }
      // Asked before `#enterRecording`, which replaces the phase and with it the sign that the
      // question was open.
      if (this.isAutoEndConfirmation()) this.#emitAutoEndAnalyticsEvent("resumed", { source })
      const { lastDataTimestamp, systemAudioAvailable } = result
      this.#enterRecording(
        recording,
        phase.pausedElapsedMs,
        lastDataTimestamp,
        systemAudioAvailable
      )
      return true
    } finally {
      this.#endTransition()
    }
  }

  /** Ends the recording. Resolves when the sound has stopped and all that there is lies on the disk. */
  async finalizeRecording(
    source: RecordingSource | null = null,
    reason: string | null = null
  ): Promise<void> {
    const recording = this.#recording
    // Nobody is recorded on because the end was asked for in the middle of a start or a pause.
    if (this.#transitionInProgress) await this.#transitionInProgress.promise
    // After the wait things may have changed. A failed start has cleared the recording, an earlier
    // stop has ended it, or another stop that waited as well has just taken the transition. In
    // each case this request is ignored, so one meeting is not ended twice.
    if (!recording || recording !== this.#recording || this.#transitionInProgress) {
      this.#reportIgnoredAction("stop", "not_recording", source)
      return
    }
    this.#transitionInProgress = Promise.withResolvers()
    const { capture, diagnostics, store } = this.#host
    const { meetingId } = recording
    // Has to be read before the stopping phase, which would give 0. The time of the stop rests on
    // it too: with a start at 1_000_000, a length of 60_000 and a clock put back to 900_000, the
    // stop is set at 1_060_000.
    const durationMs = this.getRecordingDurationMs()
    // The clock may have been put back meanwhile, and no meeting ends before it began.
    const stoppedAtMs = Math.max(Date.now(), recording.startedAtMs + durationMs)
    diagnostics.recordMeetingStopRequested({
      meetingId,
      requestedAtMs: stoppedAtMs,
      source,
      reason,
      autoEndConfirmationActive: this.isAutoEndConfirmation()
    })
    // Sent while the phase still tells that the question was open and how long the recording is.
    if (this.isAutoEndConfirmation()) {
      this.#emitAutoEndAnalyticsEvent("ended", source === null ? {} : { source })
    }
    try {
      this.#stopIntervals()
      this.#setPhase({ status: "stopping" })
      this.#sendState("stopping")
      const stoppedAt = new Date(stoppedAtMs).toISOString()
      // Whatever comes now may take long, or never end. From here on no word is lost.
      await store.changeUnsavedMeeting(meetingId, (meeting) => ({
        ...describeMeeting(meeting, recording),
        stoppedAt,
        endedAt: stoppedAt
      }))
      await capture.stopCapture()
      // A pause closes open losses too, but the totals stay with the recording. A microphone lost
      // for 4_000 ms before a pause and 1_000 ms after it gives 5_000 here.
      const losses = recording.audioLoss.closeAudioLoss(Date.now())
      // Not awaited, so the stop resolves while the meeting is still being finished. `#end` runs
      // at once up to its first await, and the phase is therefore finalizing before the finally
      // block clears `#recording` and wakes those who wait.
      const end = this.#end(recording, { reason, durationMs, stoppedAtMs, ...losses })
      const pendingEnd = end.finally(() => {
        // A later recording may have put its own end here by now, and that one must stay.
        if (this.#pendingEnd === pendingEnd) this.#pendingEnd = null
      })
      this.#pendingEnd = pendingEnd
    } finally {
      this.#recording = null
      this.#endTransition()
    }
  }

  setMeetingTitle(title: string): void {
    const recording = this.#recording
    if (!recording || title === recording.pendingTitle) return
    // Kept as typed, spaces included. Only the flag looks at the trimmed text: "Plan" counts as
    // edited, while an empty title or one of spaces takes the flag back.
    recording.pendingTitle = title
    // Whatever somebody has typed stays, the first title too.
    recording.titleEdited = title.trim() !== ""
    this.#host.track("meeting.recording.set_title", {
      meeting_id: recording.meetingId,
      recording_duration_ms: this.getRecordingDurationMs(),
      title_length: title.length
    })
    this.#host.tell(this.#describeState(this.#state))
    void this.#checkpoint(recording)
  }

  async checkpointTranscript(): Promise<void> {
    const recording = this.#recording
    // In a pause there is nothing new to write: `#suspendCapture` has started a checkpoint of its
    // own.
    if (!recording || !this.isRecording()) return
    const { meetingId } = recording
    const transcriptSegments = this.getTranscript().length
    log.debug("Checkpointing in-progress transcript locally", { meetingId, transcriptSegments })
    await this.#checkpointAll(recording)
  }

  /**
   * A null report is remembered, so no new recording can start, but a running one keeps its owner
   * and goes on. Only a report that turns out to be of another user ends it.
   */
  handleIdentityReport(report: IdentityReport | null): void {
    this.#latestIdentityReport = report
    const recording = this.#recording
    if (!recording || !report) return
    const { owner, isAnotherUser } = applyIdentityReport(recording.owner, report)
    recording.owner = owner
    if (isAnotherUser) this.requestEnd({ kind: "account_change", reason: "other_user_signed_in" })
  }

  getIdentityReportedOn(sessionVersion: string | null): IdentityReport | null {
    const report = this.#latestIdentityReport
    // Without a report the left side is undefined, which differs from null, so asking for the null
    // version gives null too.
    return report?.sessionVersion === sessionVersion ? report : null
  }

  /** Where the meeting lives, when the app now shows another workspace. */
  getMeetingContextElsewhere(
    sessionVersion: string | null
  ): { readonly organizationId: string; readonly workspaceId: string } | null {
    const { organizationId, workspaceId } = this.#recording?.owner ?? {}
    const reported = this.getIdentityReportedOn(sessionVersion)
    // Null covers several cases: nothing is recorded, the owner's organization or workspace isn't
    // known, or the last report belongs to another session version. An answer is given only when
    // both workspaces are known and differ.
    if (!organizationId || !workspaceId || !reported) return null
    return reported.workspaceId === workspaceId ? null : { organizationId, workspaceId }
  }

  /**
   * Returns before the recording has ended. Whoever needs the end has to await `finalizeRecording`
   * or look at `getPendingRecordingEnd`.
   */
  requestEnd({ kind, reason }: EndRequest): void {
    log.info("The recording is asked to end", { kind, reason })
    void this.finalizeRecording(null, reason)
  }

  /** Called when no program uses the microphone any more. */
  async isMeetingLikelyOver(): Promise<boolean> {
    return this.#recording !== null && judgeMeetingEnd(this.#host, this.#recording)
  }

  keepRecordingAfterInactivity(): void {
    const recording = this.#recording
    if (!recording) return
    recording.inactivity.reset()
    recording.isAwaitingTranscriptAfterInactivity = false
  }

  async #checkpointAll(recording: ActiveRecording): Promise<void> {
    await Promise.all([recording.recordingArtifactSession?.sync(), this.#checkpoint(recording)])
  }

  #checkpoint(recording: ActiveRecording): Promise<void> {
    return this.#host.store.changeUnsavedMeeting(
      recording.meetingId,
      (meeting) => describeMeeting(meeting, recording),
      "checkpoint"
    )
  }

  /**
   * Runs beside the recording, which is in its phase already. The live stream comes first, so that
   * words aren't held up by the search for a calendar event. `#startMeeting` waits for that
   * search, so the event is in the stored meeting by then. `isIntroduced` is set last: until then
   * a stream that connects doesn't start the meeting by itself.
   */
  async #introduce(recording: ActiveRecording, options: StartOptions): Promise<void> {
    const { store, resolveCandidateCalendarEvent, startLiveStream, tell } = this.#host
    recording.liveStream = startLiveStream(recording, {
      onTranscriptDelta: (delta, from) => this.#noteTranscriptActivity(recording, delta, from),
      onStateChange: (state) => this.#handleLiveStreamStateChange(recording, state),
      onRateLimitReached: () => log.warn("The live transcription takes no more for a while")
    })
    if (!options.calendarEvent) {
      const calendarEvent = await resolveCandidateCalendarEvent(options.meetingAppKey)
      if (calendarEvent) {
        recording.calendarEvent = calendarEvent
        // The event is put in only while `pendingStart` is still there; a meeting without it is
        // left as it is.
        await store.changeUnsavedMeeting(recording.meetingId, (meeting) =>
          meeting.pendingStart ? { ...meeting, pendingStart: { calendarEvent } } : meeting
        )
        if (this.#recording === recording) tell(this.#describeState(this.#state))
      }
    }
    await this.#startMeeting(recording)
    recording.isIntroduced = true
  }

  async #startMeeting(recording: ActiveRecording): Promise<void> {
    const meeting = this.#host.store.find(recording.meetingId)
    // The stored `pendingStart` decides whether the service still has to be told. This makes the
    // method fit to be called on each reconnection: once the field is gone, or another recording
    // runs, it does nothing.
    if (meeting?.pendingStart && this.#recording === recording) {
      await this.#host.startMeeting(meeting)
    }
  }

  #resumeCapture(recording: ActiveRecording) {
    return this.#host.capture.resumeCapture(
      this.#captureHealth.createCaptureCallbacks(recording),
      (channel, frame) => this.#takeFrame(recording, channel, frame)
    )
  }

  #takeFrame(recording: ActiveRecording, channel: DesktopAudioChannel, frame: Uint8Array): void {
    // Taken for each frame, even when no live stream exists yet. The artifact session, the stream
    // and the diagnostics share the number, so a frame can be matched across them.
    const sequenceNumber = recording.takeSequenceNumber(channel)
    const { liveStream, recordingArtifactSession, meetingId } = recording
    recordingArtifactSession?.write(channel, sequenceNumber, frame)
    const { peak, rms } = computeChunkStats(frame)
    liveStream?.sendAudio(channel, frame, sequenceNumber, rms)
    // A peak of 0 is "no_volume" and 0.005 is "low_volume". The comparison is strict, so 0.01
    // itself gets null.
    this.#host.diagnostics.recordAudioChunkCaptured({
      meetingId,
      channel,
      sequenceNumber,
      capturedAtMs: Date.now(),
      byteLength: frame.length,
      category: peak === 0 ? "no_volume" : peak < LOW_VOLUME_PEAK ? "low_volume" : null,
      dropReason: getLiveStreamDropReason(liveStream?.getState() ?? null)
    })
  }

  #enterRecording(
    recording: ActiveRecording,
    elapsedMs: number,
    lastDataTimestamp: number,
    isSystemCaptureActive: boolean
  ): void {
    recording.isSystemAudioAvailable = isSystemCaptureActive
    // Moves the start forward by the length of the pause. Paused after 90_000 and resumed when the
    // clock shows 500_000, it becomes 410_000; at 510_000 the duration is then 100_000.
    const startTime = performance.now() - elapsedMs
    this.#setPhase({
      status: "recording",
      startTime,
      lastSystemChunk: null,
      lastDataTimestamp,
      retryTimeoutId: null,
      isSystemCaptureActive,
      captureRetryCount: 0,
      isRetryInProgress: false
    })
    this.#startIntervals(recording, startTime)
    // Has to follow `#startIntervals`, which begins by calling `#stopIntervals` and would let the
    // machine sleep again at once.
    this.#letSleep ??= this.#host.keepAwake()
    const liveState = recording.liveStream?.getState()
    this.#sendState("recording", (liveState && toRecordingPillState(liveState)) ?? "recording")
  }

  async #suspendCapture(
    status: "paused" | "auto_end_confirmation",
    source: RecordingSource
  ): Promise<void> {
    const recording = this.#recording
    if (!recording || !this.isRecording() || this.#transitionInProgress) {
      this.#reportIgnoredAction("pause", "not_recording", source)
      return
    }
    this.#transitionInProgress = Promise.withResolvers()
    try {
      // Measured before the capture is stopped, so the time that stopping takes isn't added to the
      // recording.
      const pausedElapsedMs = this.getRecordingDurationMs()
      this.#stopIntervals()
      await this.#host.capture.stopCapture()
      recording.audioLoss.closeAudioLoss(Date.now())
      this.#setPhase({ status, pausedElapsedMs })
      this.#sendState(status)
      // A slow disk takes seconds: nobody is listened to meanwhile, or kept from going on.
      void this.#checkpointAll(recording)
    } finally {
      this.#endTransition()
    }
  }

  async #end(recording: ActiveRecording, stop: RecordingStop): Promise<void> {
    const { meetingId } = recording
    // The next recording may have begun: what this one does is then told by its save state alone.
    const report = (phase: Phase, state: RecorderState): void => {
      // `#recording` is null after an ordinary stop, and the report goes through. Only another
      // recording that is running holds it back, or this meeting would overwrite the phase of the
      // next.
      if (this.#recording && this.#recording !== recording) return
      this.#setPhase(phase)
      // The id is handed over because `#recording`, from which it is otherwise read, is cleared
      // before the last report.
      this.#sendState(state, toPillState(state, !recording.isSystemAudioAvailable), meetingId)
    }
    report({ status: "finalizing" }, "finalizing")
    const status = await finishRecording(this.#host, recording, {
      ...stop,
      onLastWords: () => report({ status: "finalizing" }, "saving")
    })
    report({ status: "none" }, status)
  }

  #failStart(recording: ActiveRecording, error: unknown): void {
    log.error("Recording failed to start", { error })
    const { diagnostics, capture } = this.#host
    const { meetingId, startedAtMs, liveStream, recordingArtifactSession } = recording
    const endedAtMs = Date.now()
    liveStream?.stop()
    void capture.stopCapture()
    void recordingArtifactSession?.discard("start_failed")
    endUnsavedMeeting(this.#host, meetingId, { status: "error", generateTitle: false })
    this.#setPhase({ status: "error", error })
    this.#sendState("error")
    // Cleared only after the error has been sent, since `#sendState` reads the meeting id and the
    // title from it.
    this.#recording = null
    diagnostics.finishMeetingDiagnostics({
      meetingId,
      finalStatus: "error",
      endedAtMs,
      durationSeconds: Math.floor((endedAtMs - startedAtMs) / 1000),
      finalizationReason: "start_failed"
    })
  }

  #startIntervals(recording: ActiveRecording, startTime: number): void {
    this.#stopIntervals()
    let lastTickAt = performance.now()
    // The span since the last tick is capped at two intervals, so an hour of sleep counts as two
    // ticks of silence at most. It is passed on only while the stream is hearing: without
    // transcription, missing words don't mean that nobody spoke. `lastTickAt` moves on in either
    // case, so time without hearing isn't made up for later.
    const watchTime = (): void => {
      const now = performance.now()
      // A machine that slept was silent, but nobody listened.
      const elapsedMs = Math.min(now - lastTickAt, 2 * RECORDING_FLOW.DURATION_INTERVAL_MS)
      lastTickAt = now
      if (recording.liveStream?.isHearing()) recording.inactivity.pass(elapsedMs)
      this.#enforceMaxDuration(recording)
    }
    const getLastSystemChunk = (): Uint8Array | null => {
      const { isSystemCaptureActive, lastSystemChunk } = this.#getRecordingPhase() ?? {}
      // An empty array means that the side is there but has sent nothing yet; null means that the
      // others can't be heard.
      return isSystemCaptureActive ? (lastSystemChunk ?? new Uint8Array()) : null
    }
    this.#intervals = [
      createDurationInterval(this.#host, startTime),
      createAudioLevelsInterval(this.#host, getLastSystemChunk),
      setInterval(watchTime, RECORDING_FLOW.DURATION_INTERVAL_MS),
      setInterval(() => void this.checkpointTranscript(), RECORDING_FLOW.CHECKPOINT_INTERVAL_MS),
      this.#captureHealth.startHealthCheck(recording)
    ]
  }

  #stopIntervals(): void {
    for (const interval of this.#intervals) clearInterval(interval)
    this.#intervals = []
    this.#letSleep?.()
    this.#letSleep = null
  }

  #enforceMaxDuration(recording: ActiveRecording): void {
    if (this.#transitionInProgress || !this.isRecording()) return
    // With MS at 100, a lead of 10 and a warning span of 20, the warning comes from 70 on and the
    // stop at 90. The flag sits on the recording, so the warning isn't repeated after a pause.
    const { MS, STOP_LEAD_MS, WARNING_BEFORE_STOP_MS } = MAX_RECORDING_DURATION
    const recordingDurationMs = this.getRecordingDurationMs()
    if (recordingDurationMs >= MS - STOP_LEAD_MS) {
      void this.finalizeRecording(null, "max_duration_reached")
      return
    }
    const isNear = recordingDurationMs >= MS - STOP_LEAD_MS - WARNING_BEFORE_STOP_MS
    if (!isNear || recording.hasWarnedOfMaxDuration) return
    recording.hasWarnedOfMaxDuration = true
    log.info("Recording is approaching its maximum duration", { recordingDurationMs })
    this.#host.events.emit("max-duration-approaching")
  }

  #noteTranscriptActivity(
    recording: ActiveRecording,
    { channel, text }: TranscriptionDelta,
    from: number
  ): void {
    // Words that come late, when another recording runs or none, are not told to the windows. They
    // still count for their own recording below.
    if (this.#recording === recording) this.#host.tell({ _tag: "TranscriptChanged", from })
    if (!text.trim()) return
    // `??=` keeps the time of the first words; later ones leave it alone.
    if (channel === "audio_out") recording.othersFirstSpokeAtMs ??= Date.now()
    recording.inactivity.noteSpeech()
    if (!recording.isAwaitingTranscriptAfterInactivity) return
    recording.isAwaitingTranscriptAfterInactivity = false
    this.#host.events.emit("transcript-resumed")
  }

  #handleLiveStreamStateChange(recording: ActiveRecording, state: LiveStreamState): void {
    if (this.#recording !== recording) return
    // Without a connection no words can arrive, so the wait for them is called off instead of
    // being taken for silence.
    if (state.status !== "connected" && recording.isAwaitingTranscriptAfterInactivity) {
      recording.isAwaitingTranscriptAfterInactivity = false
      this.#host.events.emit("inactivity-interrupted")
    }
    this.#host.tell({ _tag: "LiveStreamChanged", state })
    // People can ask about the meeting only when the service knows of it, and it may have been away.
    if (state.status === "connected" && recording.isIntroduced) void this.#startMeeting(recording)
    const pillState = toRecordingPillState(state)
    // During a pause or a stop the pill belongs to that transition, and a late change of the
    // stream must not draw over it.
    if (pillState && !this.#transitionInProgress && this.isRecording()) {
      this.#host.showPillState(pillState)
    }
  }

  #recordAudioLoss(recording: ActiveRecording, source: AudioLossSource, durationMs: number): void {
    this.#host.diagnostics.recordMeetingDiagnosticsEvent({
      meetingId: recording.meetingId,
      name: "audio.loss",
      level: "warn",
      details: { source, durationMs }
    })
  }

  #endTransition(): void {
    // The field is emptied before the promise resolves. Whoever waited finds it null, unless
    // another that woke earlier has started a transition of its own, so it has to be checked again
    // after the wait.
    const transition = this.#transitionInProgress
    this.#transitionInProgress = null
    transition?.resolve()
  }

  #getRecordingPhase(): RecordingPhase | null {
    return this.#phase.status === "recording" ? this.#phase : null
  }

  #setPhase(phase: Phase): void {
    const previous = this.#phase
    // A waiting restart of the system audio belongs to the phase that is left. Without this it
    // would still fire in a pause or after the stop.
    if (previous.status === "recording" && previous.retryTimeoutId) {
      clearTimeout(previous.retryTimeoutId)
    }
    this.#phase = phase
    this.#host.events.emit("phase-change", phase.status)
  }

  /**
   * `#state` is kept for windows that open later. The id has to be given when the recording it
   * belongs to is already cleared.
   */
  #sendState(
    state: RecorderState,
    pillState: PillState = toPillState(state),
    meetingId = this.getMeetingId()
  ): void {
    this.#state = state
    this.#host.diagnostics.recordMeetingStateChange({ meetingId, state })
    this.#host.showPillState(pillState)
    this.#host.tell(this.#describeState(state, meetingId))
  }

  #describeState(state: RecorderState | null, meetingId = this.getMeetingId()): RecordingEvent {
    // Without a report the default makes both ids equal, so the state is still shown. Only a
    // report that names another user hides it.
    const { userId = this.#stateUserId } = this.#latestIdentityReport ?? {}
    // Somebody else has signed in before the meeting was over: their windows know nothing of it.
    if (userId !== this.#stateUserId) return NOTHING_RECORDED
    return {
      _tag: "StateChanged",
      state,
      meetingId,
      title: this.#recording?.pendingTitle ?? null,
      calendarEventTitle: this.#recording?.calendarEvent?.title ?? null
    }
  }

  /** What has become of the question whether the meeting is over. */
  #emitAutoEndAnalyticsEvent(
    outcome: "shown" | "resumed" | "ended",
    request: { readonly source?: RecordingSource }
  ): void {
    this.#host.track(`meeting.recording.auto_end.${outcome}`, {
      meeting_id: this.getMeetingId(),
      recording_duration_ms: this.getRecordingDurationMs(),
      ...request
    })
  }

  #reportIgnoredAction(action: string, reason: string, source: RecordingSource | null): void {
    const phase = this.#phase.status
    log.warn("Recording action ignored", { action, reason, phase })
    // Requests without a source, such as those from `requestEnd` or the time limit, are tracked as
    // "main_window".
    this.#host.track("meeting.recording.action_ignored", {
      meeting_id: this.getMeetingId(),
      action,
      reason,
      phase,
      source: source ?? "main_window"
    })
  }
}

/**
 * Like the constant after it, this is read only when a method runs, and by then the module has
 * been evaluated. Using either in a static field of the class would fail.
 */
const NOTHING_RECORDED: RecordingEvent = {
  _tag: "StateChanged",
  state: null,
  meetingId: null,
  title: null,
  calendarEventTitle: null
}

/** Below it nobody understands a word. */
const LOW_VOLUME_PEAK = 0.01
