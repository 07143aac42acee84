import type { LiveStreamState } from "#shared/desktop/recording/states.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { DesktopAudioChannel } from "#shared/records/meetings/audioChannels.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import { RATE_LIMIT_CODE } from "#shared/service/liveTranscription.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { WsHandshakeOptions } from "../../service/account/index.ts"
import {
  describeLiveStreamFailure,
  getFailureCode,
  type LiveStreamFailure
} from "./liveStreamFailure.ts"
import { MeetingWSBridge, type BridgeOptions, type MeetingWSEnd } from "./MeetingWSBridge.ts"
import { UnansweredVoices } from "./UnansweredVoices.ts"

/** Outages that pass sooner are nothing that anybody has to know. */
const UNAVAILABLE_AFTER_MS = 15_000
/** A service that has had enough is left alone for so long. */
const RATE_LIMIT_PAUSE_MS = 5 * 60_000
/** Voices get an answer sooner, even if it is only a ping. */
const SILENT_SERVICE_MS = 60_000

const log = getLogger("recording")

export interface LiveStreamEnd extends Omit<MeetingWSEnd, "status"> {
  readonly isRateLimited: boolean
}

export interface LiveStream {
  readonly getState: () => LiveStreamState
  /** Whether words that are spoken now would arrive. A service that takes sound and writes nothing down is away, too. */
  readonly isHearing: () => boolean
  /** From one segment on. */
  readonly getTranscript: (from?: number) => readonly LiveTranscriptSegment[]
  /** Nothing is kept for later while there is no connection: the service has the sound in the end. `rms` is its loudness. */
  readonly sendAudio: (
    channel: DesktopAudioChannel,
    pcm: Uint8Array,
    sequence: number,
    rms: number
  ) => void
  readonly reportFailure: (failure: LiveStreamFailure) => void
  readonly end: () => Promise<LiveStreamEnd>
  readonly stop: () => void
}

export interface LiveStreamOptions extends Omit<BridgeOptions, "onError"> {
  /** Null where the service writes nothing down meanwhile. */
  readonly resolveURL: () => Promise<string | null>
  readonly buildHandshake: (url: string) => Promise<WsHandshakeOptions>
  readonly onStateChange: (state: LiveStreamState) => void
}

type Lifecycle =
  | { readonly phase: "connecting"; readonly isUnavailable: boolean }
  | { readonly phase: "connected" }
  | {
      readonly phase: "reconnecting"
      readonly outageStartedAtMs: number
      readonly isUnavailable: boolean
    }
  | { readonly phase: "ended" }

/** Has the service write down what is said, and comes back to it after each outage until the meeting is over. */
export function startLiveStream(options: LiveStreamOptions): LiveStream {
  let lifecycle: Lifecycle = { phase: "connecting", isUnavailable: false }
  let isRateLimited = false
  let connectedAt = 0
  let attempts = 0
  let retryTimer: NodeJS.Timeout | undefined
  const voices = new UnansweredVoices()

  const bridge = new MeetingWSBridge({
    ...options,
    onTranscriptDelta(delta, from) {
      if (delta.text.trim() && voices.answer()) tellState()
      options.onTranscriptDelta(delta, from)
    },
    onError: (failure) => handleFailure(failure),
    onRateLimitReached() {
      isRateLimited = true
      options.onRateLimitReached()
    }
  })
  const unavailableTimer = setTimeout(noteUnavailable, UNAVAILABLE_AFTER_MS)

  function change(next: Lifecycle): void {
    if (lifecycle.phase === "ended") return
    lifecycle = next
    tellState()
  }

  function getState(): LiveStreamState {
    const { sinceMs } = voices
    // A line that comes and goes, or stays and is silent: either way nobody can read along.
    if (sinceMs !== null && lifecycle.phase !== "ended") {
      return { status: "unavailable", outageStartedAtMs: sinceMs }
    }
    return toLiveStreamState(lifecycle)
  }

  function tellState(): void {
    options.onStateChange(getState())
  }

  function noteUnavailable(): void {
    const { phase } = lifecycle
    if (phase === "connected" || phase === "ended" || lifecycle.isUnavailable) return
    change({ ...lifecycle, isUnavailable: true })
  }

  async function connect(): Promise<void> {
    attempts += 1
    try {
      const url = await options.resolveURL()
      if (url === null) {
        noteUnavailable()
        return
      }
      const handshake = await options.buildHandshake(url)
      if (lifecycle.phase === "ended") return
      await bridge.connect(url, handshake)
    } catch (error) {
      // The bridge has told its own failures.
      if (retryTimer === undefined) retryLater(String(error), null)
      return
    }
    attempts = 0
    connectedAt = performance.now()
    change({ phase: "connected" })
  }

  function handleFailure(failure: LiveStreamFailure): void {
    retryLater(describeLiveStreamFailure(failure), getFailureCode(failure))
  }

  function retryLater(reason: string, code: unknown): void {
    if (lifecycle.phase === "ended") return
    log.warn("Live transcription failed", { reason, code })
    if (lifecycle.phase === "connected") {
      change({ phase: "reconnecting", outageStartedAtMs: Date.now(), isUnavailable: false })
      unavailableTimer.refresh()
    }
    const isRefused = code === RATE_LIMIT_CODE
    if (isRefused) noteUnavailable()
    const delayMs = isRefused
      ? RATE_LIMIT_PAUSE_MS
      : computeBackoffDelay(attempts + 1, { capMs: 20_000, jitter: "equal" })
    clearTimeout(retryTimer)
    retryTimer = setTimeout(() => {
      retryTimer = undefined
      void connect()
    }, delayMs)
  }

  function close(): void {
    clearTimeout(retryTimer)
    clearTimeout(unavailableTimer)
    change({ phase: "ended" })
  }

  void connect()
  return {
    getState,
    getTranscript: (from) => bridge.getTranscript(from),
    isHearing() {
      const heardAt = Math.max(bridge.heardAt, connectedAt)
      return getState().status === "connected" && performance.now() - heardAt < SILENT_SERVICE_MS
    },
    sendAudio(channel, pcm, sequence, rms) {
      if (lifecycle.phase !== "connected") return
      bridge.sendAudio(channel, pcm, sequence)
      if (voices.sinceMs !== null) return
      voices.hear(channel, rms)
      if (voices.sinceMs === null) return
      log.warn("The service writes nothing down of what is said")
      tellState()
    },
    reportFailure: handleFailure,
    async end() {
      const isConnected = lifecycle.phase === "connected"
      close()
      if (isConnected) return { ...(await bridge.end()), isRateLimited }
      const transcript = bridge.getTranscript()
      bridge.cancel()
      return { transcript, isRateLimited, reason: "live_stream_down", diagnostics: null }
    },
    stop() {
      close()
      bridge.cancel()
    }
  }
}

function toLiveStreamState(lifecycle: Lifecycle): LiveStreamState {
  switch (lifecycle.phase) {
    case "connecting":
      return lifecycle.isUnavailable
        ? { status: "unavailable", outageStartedAtMs: null }
        : { status: "connecting" }
    case "reconnecting": {
      const { isUnavailable, outageStartedAtMs } = lifecycle
      return { status: isUnavailable ? "unavailable" : "reconnecting", outageStartedAtMs }
    }
    case "connected":
    case "ended":
    default:
      return { status: lifecycle.phase }
  }
}
