/*
 * Carries one meeting's sound to the transcription service and gathers the words that come back
 * into a single transcript. `connect` opens a socket and waits for `meeting.ready`; sound then
 * goes out through `sendAudio`, and words come in through `#receive`, which gives them to the
 * builder for their side. The transcript, the builders and their index counter outlive a
 * connection, so `connect` can be called again after a failure and the numbering goes on. `end`
 * waits for the last words while `cancel` doesn't; after either, failures are no longer passed on.
 */
import { randomUUID } from "node:crypto"
import {
  FRAME_DURATION_MS,
  SAMPLE_RATE,
  type DesktopAudioChannel
} from "#shared/records/meetings/audioChannels.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import {
  LIVE_TRANSCRIPTION_PATH,
  RATE_LIMIT_CODE,
  type LiveTranscriptionClientMessage,
  type LiveTranscriptionServiceMessage,
  type TranscriptionDelta
} from "#shared/service/liveTranscription.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { WsHandshakeOptions } from "../../service/account/index.ts"
import type { MeetingDiagnostics } from "../diagnostics/index.ts"
import { DeltaLatencies } from "./DeltaLatencies.ts"
import { describeLiveStreamFailure, type LiveStreamFailure } from "./liveStreamFailure.ts"
import {
  MeetingSocket,
  sendMessage,
  type SocketHolder,
  type UnknownMessage
} from "./MeetingSocket.ts"
import { hasSeveralVoices, SegmentBuilder } from "./SegmentBuilder.ts"

const READY_TIMEOUT_MS = 15_000
/** The service may still have much to write down, but says something meanwhile. */
const FINALIZATION_IDLE_MS = 20_000

const log = getLogger("recording")

/** How the service has ended a meeting. */
export interface MeetingWSEnd {
  /**
   * `meeting_done` is the service's own word, `client_idle_timeout` means that it fell silent
   * while finishing. `live_stream_down` means that the connection failed while the end was awaited
   * or, from `startLiveStream`, that there was no connection to end.
   */
  readonly reason: "meeting_done" | "client_idle_timeout" | "live_stream_down"
  readonly status: "success" | "error"
  readonly transcript: readonly LiveTranscriptSegment[]
  /**
   * `#finish` fills this in; null comes from `startLiveStream`, when a meeting ends while no
   * connection is up.
   */
  readonly diagnostics: {
    readonly finalizationDurationMs: number
    readonly segmentSummary: Readonly<Record<string, unknown>>
  } | null
}

interface Pending<Value> {
  readonly resolve: (value: Value) => void
  readonly reject: (error: Error) => void
  /**
   * Not readonly, because messages that arrive while the end is awaited replace it with a fresh
   * timer.
   */
  timer: NodeJS.Timeout
}

export interface BridgeOptions {
  readonly meetingId: string
  readonly recordingSessionId: string
  readonly transcriptStartedAtMs: number
  readonly onError: (failure: LiveStreamFailure) => void
  readonly onRateLimitReached: () => void
  /** `from` is the first segment that has changed. */
  readonly onTranscriptDelta: (delta: TranscriptionDelta, from: number) => void
  readonly diagnostics: MeetingDiagnostics
}

/** A meeting's talk with the service, over one connection after the other. */
export class MeetingWSBridge {
  readonly #options: BridgeOptions
  readonly #holder: SocketHolder = { current: null }
  readonly #latencies = new DeltaLatencies()
  readonly #audioInBuilder: SegmentBuilder
  readonly #audioOutBuilder: SegmentBuilder
  /** Both sides, each segment at its index. */
  readonly #transcript: LiveTranscriptSegment[] = []
  #onError: BridgeOptions["onError"] | null
  #onRateLimitReached: BridgeOptions["onRateLimitReached"] | null
  #pendingReady: Pending<void> | null = null
  #pendingMeetingDone: Pending<MeetingWSEnd> | null = null
  #currentWSAttemptId: string | null = null
  #finalizationStartedAt: number | null = null

  constructor(options: BridgeOptions) {
    this.#options = options
    this.#onError = options.onError
    this.#onRateLimitReached = options.onRateLimitReached
    let count = 0
    // One counter for both builders: if the other side speaks first and the microphone second,
    // they get 0 and 1, and the next new utterance gets 2, whichever side it is on.
    const takeIndex = () => count++
    this.#audioInBuilder = new SegmentBuilder(takeIndex)
    this.#audioOutBuilder = new SegmentBuilder(takeIndex)
  }

  /** When the service has said anything last, by the clock of `performance`. */
  get heardAt(): number {
    // Minus infinity loses against every real time, so a caller that takes the later of two times
    // needs no special case for a missing socket.
    return this.#holder.current?.heardAt ?? Number.NEGATIVE_INFINITY
  }

  /** Resolves when the service takes sound. */
  async connect(origin: string, handshake: WsHandshakeOptions): Promise<void> {
    const { meetingId, recordingSessionId, transcriptStartedAtMs, diagnostics } = this.#options
    const wsAttemptId = randomUUID()
    // Kept in a field for what is sent and for `closeSocket`, while the callbacks below hold on to
    // their own copy. What a socket reports is thus recorded under the attempt it belongs to, even
    // if another has begun.
    this.#currentWSAttemptId = wsAttemptId
    diagnostics.recordMeetingWSConnecting({ meetingId, wsAttemptId })
    const socket = new MeetingSocket(
      `${origin}${LIVE_TRANSCRIPTION_PATH}`,
      handshake,
      this.#holder,
      {
        onMessage: (message) => this.#receive(message, wsAttemptId),
        onError: (failure) => this.#fail(failure, wsAttemptId),
        onSendAccepted: (message) => this.#handleWSSendAccepted(message)
      }
    )
    const ready = Promise.withResolvers<void>()
    this.#pendingReady = {
      ...ready,
      timer: setTimeout(
        () => socket.settleWithFailure({ kind: "ready_timeout", wendleWsCode: null }),
        READY_TIMEOUT_MS
      )
    }
    sendMessage(this.#holder, {
      type: "meeting.start",
      meetingId,
      recordingSessionId,
      startedAtMs: transcriptStartedAtMs,
      sampleRate: SAMPLE_RATE,
      chunkDurationMs: FRAME_DURATION_MS
    })
    // Settled from elsewhere: `#receive` resolves it on `meeting.ready`, `#fail` and `cancel`
    // reject it. Latencies are measured only from then on.
    await ready.promise
    this.#latencies.start()
  }

  sendAudio(channel: DesktopAudioChannel, pcm: Uint8Array, sequenceNumber: number): void {
    // The offset and length matter: `pcm` may be a window into a larger buffer, and `pcm.buffer`
    // alone would send all of it. The bytes 1 and 0 become "AQA=".
    const data = Buffer.from(pcm.buffer, pcm.byteOffset, pcm.byteLength).toString("base64")
    this.#latencies.noteSent(channel, sequenceNumber)
    sendMessage(this.#holder, { type: "audio.chunk", channel, data, sequenceNumber })
  }

  getTranscript(from = 0): readonly LiveTranscriptSegment[] {
    // A new array, so a caller's copy doesn't grow. Its segments don't change either, since a
    // delta puts a new object in the old one's place.
    return this.#transcript.slice(from)
  }

  /** Waits for the last words. What has come before is never lost to a silent service. */
  async end(): Promise<MeetingWSEnd> {
    log.info("Sending meeting.end to WS", {
      audio_in: this.#audioInBuilder.segments.length,
      audio_out: this.#audioOutBuilder.segments.length
    })
    const done = Promise.withResolvers<MeetingWSEnd>()
    this.#finalizationStartedAt = performance.now()
    // Set before `meeting.end` goes out, so that an answer or a failure finds somebody waiting.
    this.#pendingMeetingDone = { ...done, timer: this.#startIdleTimeout() }
    sendMessage(this.#holder, {
      type: "meeting.end",
      recordingSessionId: this.#options.recordingSessionId,
      endedAtMs: Date.now()
    })
    try {
      return await done.promise
    } finally {
      // Runs after a rejection by `cancel` as well, so the socket is closed however the wait ends.
      this.closeSocket()
      this.#forgetSession()
    }
  }

  /** Gives the meeting up. */
  cancel(): void {
    log.info("Cancelling meeting WS connection")
    // The waiting callers are told first and the callbacks dropped next, so a failure that the
    // closing itself may bring up reaches nobody.
    this.#rejectAll(new Error("Meeting WS cancelled"))
    this.#forgetSession()
    this.closeSocket()
  }

  closeSocket(): void {
    const { diagnostics, meetingId } = this.#options
    this.#latencies.stop()
    // `#fail` has already cleared the id of a broken connection, so that one isn't recorded a
    // second time as closed on request. The same holds for a second call of this method.
    if (this.#currentWSAttemptId !== null) {
      diagnostics.recordMeetingWSClosed({
        meetingId,
        wsAttemptId: this.#currentWSAttemptId,
        reason: "main_requested_close",
        isUnexpectedClose: false
      })
      this.#currentWSAttemptId = null
    }
    this.#holder.current?.close()
  }

  #receive(message: LiveTranscriptionServiceMessage | UnknownMessage, wsAttemptId: string): void {
    const { diagnostics, meetingId, onTranscriptDelta } = this.#options
    const type = message.type === "unknown" ? message.name : message.type
    diagnostics.recordMeetingWSMessageReceived({ meetingId, wsAttemptId, type })
    // Whatever arrives counts as a sign of life, even a ping or an unknown message. The wait for
    // the end has therefore no fixed total, only a limit of 20 seconds on each silence.
    this.#resetMeetingDoneTimeout()
    switch (message.type) {
      case "meeting.ready":
        clearTimeout(this.#pendingReady?.timer)
        this.#pendingReady?.resolve()
        // Null from here on marks the connection as established: `#fail` then calls a break
        // unexpected, and a repeated `meeting.ready` does nothing.
        this.#pendingReady = null
        break
      case "transcription.delta": {
        const isOwn = message.channel === "audio_in"
        // Utterances are looked up per side, so the same id on both sides still makes two
        // segments.
        const segment = (isOwn ? this.#audioInBuilder : this.#audioOutBuilder).add(message)
        // A new utterance has the next free index and is stored at once, which leaves no holes; a
        // later delta for it overwrites the same place.
        this.#transcript[segment.segmentIndex] = segment
        this.#latencies.noteHeard(message.channel, message.endSeconds)
        onTranscriptDelta(message, segment.segmentIndex)
        break
      }
      case "meeting.done":
        this.#finish("meeting_done", message.status, message.segmentSummary)
        break
      case "error": {
        const { message: text, code } = message
        // Told apart from the failure below, which carries the same code: `startLiveStream`
        // remembers the limit from this call and takes its longer pause from the code.
        if (code === RATE_LIMIT_CODE) this.#onRateLimitReached?.()
        this.#holder.current?.settleWithFailure({
          kind: "error_message",
          message: text,
          code,
          wendleWsCode: code
        })
        break
      }
      case "ping":
      case "unknown":
      default:
    }
  }

  #fail(failure: LiveStreamFailure, wsAttemptId: string): void {
    const { diagnostics, meetingId } = this.#options
    const error = describeLiveStreamFailure(failure)
    // Read before `#pendingReady` is cleared below; afterwards every failure would look like the
    // loss of an established connection.
    const isUnexpectedClose = this.#pendingReady === null
    diagnostics.recordMeetingWSError({ meetingId, wsAttemptId, error, isUnexpectedClose })
    this.#latencies.stop()
    this.#currentWSAttemptId = null
    const pendingReady = this.#pendingReady
    this.#pendingReady = null
    clearTimeout(pendingReady?.timer)
    // While the end is awaited, a failure completes it with the transcript so far, and `onError`
    // stays uncalled because there is nothing left to reconnect for.
    if (this.#pendingMeetingDone) this.#finish("live_stream_down", "error")
    else this.#onError?.(failure)
    // `onError` has run by now, so `startLiveStream` has its retry timer set when this rejection
    // reaches its `catch`, and doesn't plan a second retry.
    pendingReady?.reject(new Error(error))
  }

  #handleWSSendAccepted(message: LiveTranscriptionClientMessage): void {
    const { diagnostics, meetingId } = this.#options
    const sentAtMs = Date.now()
    const wsAttemptId = this.#currentWSAttemptId
    diagnostics.recordMeetingWSMessageSent({ meetingId, wsAttemptId, sentAtMs, message })
    if (message.type !== "audio.chunk") return
    const { channel, data, sequenceNumber } = message
    // Works out the decoded size from the length and padding without decoding: "AQA=" gives 2.
    const byteLength = Buffer.byteLength(data, "base64")
    diagnostics.recordAudioChunkSent({ meetingId, channel, sentAtMs, byteLength, sequenceNumber })
  }

  #startIdleTimeout(): NodeJS.Timeout {
    return setTimeout(() => this.#resolveMeetingDoneIdleTimeout(), FINALIZATION_IDLE_MS)
  }

  #resetMeetingDoneTimeout(): void {
    if (!this.#pendingMeetingDone) return
    clearTimeout(this.#pendingMeetingDone.timer)
    this.#pendingMeetingDone.timer = this.#startIdleTimeout()
  }

  #resolveMeetingDoneIdleTimeout(): void {
    log.error("Meeting WS finalization timeout")
    const { diagnostics } = this.#finish("client_idle_timeout", "error")
    log.info("Meeting WS finalization timeout diagnostics", { ...diagnostics })
  }

  #finish(
    reason: MeetingWSEnd["reason"],
    status: MeetingWSEnd["status"],
    segmentSummary: Readonly<Record<string, unknown>> = {}
  ): MeetingWSEnd {
    // The service may say `meeting.done` without having been asked; the duration is then about 0.
    const startedAt = this.#finalizationStartedAt ?? performance.now()
    // Judged by the microphone side alone, over the whole meeting and not just the last
    // connection.
    const isMicrophoneShared = hasSeveralVoices(this.#audioInBuilder.segments)
    const end: MeetingWSEnd = {
      reason,
      status,
      transcript: this.getTranscript(),
      diagnostics: {
        finalizationDurationMs: Math.round(performance.now() - startedAt),
        segmentSummary: { ...segmentSummary, isMicrophoneShared }
      }
    }
    clearTimeout(this.#pendingMeetingDone?.timer)
    // The timer is cleared first, and the field afterwards, so one wait can't be finished twice.
    this.#pendingMeetingDone?.resolve(end)
    this.#pendingMeetingDone = null
    return end
  }

  #rejectAll(error: Error): void {
    for (const pending of [this.#pendingReady, this.#pendingMeetingDone]) {
      clearTimeout(pending?.timer)
      pending?.reject(error)
    }
    this.#pendingReady = null
    this.#pendingMeetingDone = null
  }

  /** Nothing reaches a session whose meeting is over. */
  #forgetSession(): void {
    this.#onError = null
    this.#onRateLimitReached = null
    this.#finalizationStartedAt = null
  }
}
