/*
 * Keeps a recording going when one side can't be heard. It turns the capture's callbacks into loss
 * times and diagnostics, and starts a failing system audio capture again after growing waits. The
 * live phase object, fetched anew through `getPhase`, carries the retry state and the time of the
 * last data. An error or a failed health check marks the side as missing and sets one timer; the
 * restart then either clears that state or goes round again.
 */
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import {
  type CaptureCallbacks,
  createHealthCheckInterval,
  MIC_MISSING_MS
} from "../sound-capture/index.ts"
import type { ActiveRecording, RecordingPhase } from "./ActiveRecording.ts"
import type { RecordingHost } from "./RecordingHost.ts"

const log = getLogger("recording")

/** A side that can't be heard ends no recording. The others are looked for again and again. */
export class CaptureHealth {
  readonly #host: Pick<RecordingHost, "capture" | "diagnostics">
  readonly #getPhase: () => RecordingPhase | null

  /** `getPhase` tells null while nothing is recorded. */
  constructor(
    host: Pick<RecordingHost, "capture" | "diagnostics">,
    getPhase: () => RecordingPhase | null
  ) {
    this.#host = host
    this.#getPhase = getPhase
  }

  createCaptureCallbacks(recording: ActiveRecording): CaptureCallbacks {
    const { meetingId, audioLoss } = recording
    return {
      onMicLost: ({ message }) => {
        log.warn("Microphone capture error:", { message })
        // The start of the loss is set back by MIC_MISSING_MS: told at 10_000, with a span of
        // 3_000, it counts from 7_000.
        audioLoss.noteMissing("microphone", Date.now() - MIC_MISSING_MS)
        this.#host.diagnostics.recordMeetingDiagnosticsEvent({
          meetingId,
          name: "capture.error",
          level: "warn",
          details: { message, source: "microphone" }
        })
      },
      onMicBack: () => audioLoss.noteBack("microphone", Date.now()),
      onSystemError: (error) => this.#handleCaptureError(recording, error),
      onDataChunk: (chunk, timestamp) => {
        const phase = this.#getPhase()
        if (!phase) return
        phase.lastSystemChunk = chunk
        phase.lastDataTimestamp = timestamp
      }
    }
  }

  /** Whoever calls it clears the interval. */
  startHealthCheck(recording: ActiveRecording): NodeJS.Timeout {
    return createHealthCheckInterval(
      () => this.#getPhase()?.lastDataTimestamp ?? performance.now(),
      () => this.#handleCaptureError(recording, new Error("No system audio arrives"))
    )
  }

  #handleCaptureError(recording: ActiveRecording, error: Error): void {
    const phase = this.#getPhase()
    // A timer id that is still set means that a restart is waiting or running. Further errors then
    // change neither the count nor the delay.
    if (!phase || phase.retryTimeoutId) return
    log.warn("System audio capture error", { message: error.message })
    phase.isSystemCaptureActive = false
    phase.isRetryInProgress = true
    phase.captureRetryCount += 1
    recording.audioLoss.noteMissing("system_audio", Date.now())
    phase.retryTimeoutId = setTimeout(
      () => void this.#attemptCaptureRestart(recording),
      computeBackoffDelay(phase.captureRetryCount, { baseMs: 1000, capMs: 30_000, jitter: "none" })
    )
  }

  async #attemptCaptureRestart(recording: ActiveRecording): Promise<void> {
    const phase = this.#getPhase()
    if (!phase) return
    const result = await this.#host.capture.restartCapture()
    // A pause, a stop or another recording has come in between.
    if (this.#getPhase() !== phase) return
    // Cleared before the failure branch, or `#handleCaptureError` would turn back at its first
    // check and no further try would be set.
    phase.retryTimeoutId = null
    if (!result?.systemAudioAvailable) {
      log.error("Failed to restart capture")
      this.#handleCaptureError(recording, new Error("Restart failed"))
      return
    }
    log.debug("Capture restarted successfully")
    recording.audioLoss.noteBack("system_audio", Date.now())
    recording.isSystemAudioAvailable = true
    phase.lastDataTimestamp = result.lastDataTimestamp
    phase.isSystemCaptureActive = true
    phase.captureRetryCount = 0
    phase.isRetryInProgress = false
  }
}
