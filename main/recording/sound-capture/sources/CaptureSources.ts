/*
 * Decides for a recording whether the speakers' sound comes from the helper program or from the
 * recorder window, and passes on what is heard. The microphone comes from the helper wherever
 * there is one, even when the speakers' sound doesn't. Starts, restarts and queued stops of the
 * helper run through one queue, and a counter raised by each start and stop lets steps that are
 * out of date give up. Sound from both origins also feeds a watchdog, which can restart the
 * helper, and a judge, which settles who delivers the speakers' sound.
 */
import type { AudioRecord, HelperEvent } from "#shared/desktop/recording/audioHelper.ts"
import type { Command } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { computeChunkStats } from "../computeChunkStats.ts"
import { monotonicNow } from "../monotonicNow.ts"
import { AudioHelper, AudioHelperError } from "./AudioHelper.ts"
import { CaptureWatchdog, type Interruption } from "./CaptureWatchdog.ts"
import { createDropoutWatch } from "./createDropoutWatch.ts"
import { HandoverJudge } from "./HandoverJudge.ts"

const WATCHDOG_TICK_MS = 500
/** The hiss of an open line stays below it. */
const AUDIBLE_RMS = 0.001

const log = getLogger("recording")

/** The helper program, or the recorder window. */
export type AudioSource = "native" | "renderer"

export interface SourceCallbacks {
  readonly onMicRecord: (pcm: Uint8Array, capturedAt: number) => void
  readonly onSystemRecord: (pcm: Uint8Array, capturedAt: number) => void
  /** It doesn't come back by itself. */
  readonly onSystemError: (error: Error) => void
  /** What has arrived until now is no part of the recording. */
  readonly onCaptureReset: () => void
}

/** What the sources ask of the recorder window, and tell of the microphone. */
export interface CaptureSourcesHost {
  /** Null where the recorder window has to listen. */
  readonly helperCommand: Command | null
  readonly platform: NodeJS.Platform
  readonly dismissRendererLoopback: () => void
  readonly restartRendererLoopback: () => void
  readonly onMicMissing: (attempt: number) => void
  readonly onMicBack: () => void
  /** The helper listens to this microphone now. */
  readonly onMicDevice: (name: string | null) => void
  readonly now?: () => number
}

/** Where both sides of a recording come from. The choice is made anew with each run. */
export class CaptureSources {
  readonly #host: CaptureSourcesHost
  readonly #nativeHelper: AudioHelper | null
  readonly #handover: HandoverJudge
  readonly #dropout
  readonly #watchdog: CaptureWatchdog
  #watchdogTicker: NodeJS.Timeout | undefined
  /** Raised by each start and stop: a step that finds it changed gives up. */
  #epoch = 0
  #isActive = false
  #callbacks: SourceCallbacks | null = null
  /**
   * The microphone wanted now. A helper that is just starting may still have been given an earlier
   * one.
   */
  #micDeviceName: string | null = null
  /**
   * Null until a start has chosen, and again after a stop. It also tells #run whether the helper
   * is to capture the speakers.
   */
  #systemSource: AudioSource | null = null
  /**
   * True only from a finished start until the next start, a stop or a loss.
   */
  #isHelperRunning = false
  #nativeQueue: Promise<unknown> = Promise.resolve()

  constructor(host: CaptureSourcesHost) {
    const { helperCommand, now = monotonicNow, onMicMissing, onMicBack } = host
    this.#host = host
    this.#nativeHelper =
      helperCommand &&
      new AudioHelper(helperCommand, {
        onRecord: (record) => this.acceptRecord(record),
        onEvent: (event) => this.#handleEvent(event),
        onLost: (error) => {
          log.warn("[audio-streams] The audio helper has ended", { error })
          // Cleared first, so that a microphone chosen before the restart is only noted and not
          // sent to a helper that is gone.
          this.#isHelperRunning = false
          this.#watchdog.reportCaptureFailed()
        }
      })
    this.#handover = new HandoverJudge(now)
    this.#dropout = createDropoutWatch({
      now,
      onDropout: (count) => {
        log.warn("[audio-streams] Chromium loopback has gone silent, restarting it", { count })
        host.restartRendererLoopback()
      }
    })
    this.#watchdog = new CaptureWatchdog({
      now,
      onMicMissing,
      onMicBack,
      onInterrupted: (interruption) => this.onInterrupted(interruption),
      // Asked anew at each call, since the source can change during a recording.
      canGiveUp: () => this.#systemSource === "native"
    })
  }

  getMicSource(): AudioSource {
    // Depends only on whether there is a helper, so it stays the same for the life of this object.
    return this.#nativeHelper ? "native" : "renderer"
  }

  getSystemSource(): AudioSource | null {
    return this.#systemSource
  }

  acceptRendererMic(): boolean {
    if (!this.#callbacks || this.getMicSource() !== "renderer") return false
    this.#watchdog.recordMicChunk()
    return true
  }

  /** Asks the helper ahead what it can do: the first recording then begins sooner. */
  prepare(): void {
    // The answer is kept by the helper, so the start that follows needn't wait for a probe.
    void this.#nativeHelper?.getCapability()
  }

  /** Resolves to the source of the speakers' sound, or to null when it was stopped meanwhile. */
  async start(
    callbacks: SourceCallbacks,
    micDeviceName: string | null
  ): Promise<AudioSource | null> {
    // A start or stop that comes during the wait below raises the number again, and this one then
    // knows that it is out of date.
    const epoch = ++this.#epoch
    this.#isActive = true
    this.#callbacks = callbacks
    this.#micDeviceName = micDeviceName
    this.#handover.reset()
    this.#dropout.reset()
    const systemSource = this.#nativeHelper
      ? await this.#startHelper(this.#nativeHelper, epoch)
      : "renderer"
    // Whoever came later owns the fields now; writing to them here would undo its work.
    if (epoch !== this.#epoch) return null
    this.#systemSource = systemSource
    this.#startWatchdog()
    // A second start without a stop would otherwise leave the first ticker running.
    clearInterval(this.#watchdogTicker)
    this.#watchdogTicker = setInterval(() => this.#watchdog.tick(), WATCHDOG_TICK_MS)
    log.info("[audio-streams] Audio sources", { systemSource, micSource: this.getMicSource() })
    return systemSource
  }

  /** Resolves when nothing listens any more. What was heard until now still arrives. */
  async stop(): Promise<void> {
    const epoch = ++this.#epoch
    this.#isActive = false
    clearInterval(this.#watchdogTicker)
    this.#watchdog.stop()
    this.#isHelperRunning = false
    // Called past the queue, because a start may be holding it for up to ten seconds, and this
    // makes that start fail at once. The second stop goes through the queue and so comes after
    // every step that was already waiting.
    const stopped = this.#nativeHelper?.stop()
    await this.#enqueueNative(() => this.#nativeHelper?.stop())
    await stopped
    // A new start has set callbacks of its own meanwhile, which must stay. Without one they are
    // cleared only here, so that the last records still get through.
    if (epoch !== this.#epoch) return
    this.#callbacks = null
    this.#systemSource = null
  }

  /** After the speakers' sound was lost. */
  async restartNative(): Promise<AudioSource> {
    const helper = this.#nativeHelper
    const epoch = this.#epoch
    if (!helper || !this.#isActive) return "renderer"
    // The microphone is heard, and would be interrupted for nothing.
    const isOnlyMicHeard = this.#isHelperRunning && this.#systemSource === "renderer"
    // If the helper still can't capture the speakers, it is left alone and goes on with the
    // microphone.
    if (isOnlyMicHeard && !(await helper.getCapability()).available) return "renderer"
    if (epoch !== this.#epoch) return "renderer"
    // Set before the restart, because #run reads it to decide whether to ask for the speakers'
    // sound.
    this.#systemSource = "native"
    try {
      await this.#restartHelper()
      if (epoch !== this.#epoch) return "renderer"
      this.#startWatchdog()
      return "native"
    } catch (error) {
      if (epoch !== this.#epoch) return "renderer"
      log.warn(
        "[audio-streams] Native system audio restart failed, falling back to Chromium loopback",
        { error }
      )
    }
    // The second try asks the helper for the microphone alone, and the recorder window delivers
    // the speakers. If that fails too, the watchdog is told, and the speakers' side goes on.
    this.#useRendererSystemAudio()
    try {
      await this.#restartHelper()
      if (epoch === this.#epoch) this.#startWatchdog()
    } catch (error) {
      log.warn("[audio-streams] Native mic restart failed", { error })
      this.#watchdog.reportCaptureFailed()
    }
    return "renderer"
  }

  async setMicDeviceName(name: string | null): Promise<void> {
    if (name === this.#micDeviceName) return
    this.#micDeviceName = name
    // While the helper is starting or down, the name is only kept: #run compares it at the end of
    // its start, and a later run reads it anew.
    if (this.#isHelperRunning) await this.#changeMicrophone()
  }

  async #changeMicrophone(): Promise<void> {
    // A helper that follows the choice switches while it runs, so the speakers' sound has no gap.
    // Otherwise it is started again.
    if (this.#nativeHelper?.changeMicrophone(this.#micDeviceName)) return
    log.info("[audio-streams] Restarting the helper for another mic")
    try {
      await this.#restartHelper()
    } catch (error) {
      log.warn("[audio-streams] Helper restart for another mic failed", { error })
      this.#watchdog.reportCaptureFailed()
    }
  }

  /** Whether the recorder window's sound of the speakers is to be used. */
  acceptRendererChunk(chunk: Uint8Array): boolean {
    if (!this.#callbacks) return false
    const { rms, peak } = computeChunkStats(chunk)
    const isAudible = rms >= AUDIBLE_RMS
    if (this.#systemSource === "native") {
      // While the helper delivers the speakers, the window's chunks are only judged. At "takeover"
      // the source changes and this very chunk is the first to be used; at any other judgement it
      // is dropped.
      const judgement = this.#handover.judgeLoopback(isAudible)
      if (judgement === "dismiss") this.#host.dismissRendererLoopback()
      if (judgement !== "takeover") return false
      log.info("[audio-streams] Chromium loopback took over system audio")
      this.#useRendererSystemAudio()
    }
    this.#watchdog.recordSystemChunk(isAudible)
    // Only samples that are all exactly zero count here: a quiet chunk with a peak of 0.0005 isn't
    // audible, but is no dropout either.
    if (this.#host.platform === "darwin") this.#dropout.recordChunk(peak === 0)
    return true
  }

  acceptRecord({ stream, pcm, capturedAt }: AudioRecord): void {
    const callbacks = this.#callbacks
    if (!callbacks) return
    // The microphone's records pass whatever the source of the speakers' sound is.
    if (stream === "mic") {
      this.#watchdog.recordMicChunk()
      callbacks.onMicRecord(pcm, capturedAt)
      return
    }
    // After a takeover the helper may still send the speakers' sound, which would then be recorded
    // twice.
    if (this.#systemSource !== "native") return
    const isAudible = computeChunkStats(pcm).rms >= AUDIBLE_RMS
    if (this.#handover.judgeHelper(isAudible) === "dismiss") this.#host.dismissRendererLoopback()
    this.#watchdog.recordSystemChunk(isAudible)
    callbacks.onSystemRecord(pcm, capturedAt)
  }

  onInterrupted({ reason, recovering }: Interruption): void {
    if (recovering) {
      log.warn("[audio-streams] Audio capture interrupted, restarting", { reason })
      return
    }
    // The recorder window delivers the speakers here, so only the microphone is lost, and that is
    // no error of the system's sound.
    if (reason === "capture_failed" && this.#systemSource !== "native") {
      log.warn("[audio-streams] Native mic capture lost")
      return
    }
    log.warn("[audio-streams] System audio capture interrupted", { reason })
    // Silence alone isn't reported as an error, since it may simply be that nothing is played.
    if (reason === "gone_quiet") return
    this.#callbacks?.onSystemError(new Error(`System audio capture lost (${reason})`))
  }

  async #startHelper(helper: AudioHelper, epoch: number): Promise<AudioSource | null> {
    const { available, error: probeError } = await helper.getCapability()
    if (epoch !== this.#epoch) return null
    if (!available) {
      log.warn("[audio-streams] Native system audio unavailable", { error: probeError })
    }
    // Even a helper that can't capture the speakers is started, for the microphone.
    this.#systemSource = available ? "native" : "renderer"
    try {
      await this.#enqueueNative(() => this.#run(helper, epoch))
    } catch (error) {
      if (epoch !== this.#epoch) return null
      // The failed try may already have delivered some sound, which would otherwise stand before
      // the beginning of the next one.
      this.#callbacks?.onCaptureReset()
      const isMicFailure = error instanceof AudioHelperError && error.isMicrophoneUnavailable
      // A second try differs only in leaving out the speakers. That gains nothing if they were
      // left out already, or if the microphone is what failed.
      if (!available || isMicFailure) throw error
      log.warn("[audio-streams] Native system audio failed to start", { error })
      this.#systemSource = "renderer"
      // Now for the microphone alone. If this fails too, the error goes to whoever called start().
      await this.#enqueueNative(() => this.#run(helper, epoch))
    }
    return this.#systemSource
  }

  async #restartHelper(): Promise<void> {
    const helper = this.#nativeHelper
    if (!helper) throw new Error("There is no audio helper")
    // Taken when the step is queued, not when it runs: a restart that still waits when stop() is
    // called then does nothing.
    const epoch = this.#epoch
    // A restart goes on without a microphone, so that unplugging it doesn't end the others' sound;
    // the first start insists on one.
    await this.#enqueueNative(() => this.#run(helper, epoch, { needsMicrophone: false }))
  }

  /** Nothing begins to listen after a stop. */
  async #run(helper: AudioHelper, epoch: number, { needsMicrophone = true } = {}): Promise<void> {
    if (!this.#isActive || epoch !== this.#epoch) return
    this.#isHelperRunning = false
    // Remembered, because the choice can change while the helper starts. With "A" passed on and
    // "B" chosen meanwhile, the comparison below sends "B" afterwards.
    const micDeviceName = this.#micDeviceName
    await helper.start({
      micDeviceName,
      systemAudio: this.#systemSource === "native",
      needsMicrophone
    })
    if (epoch !== this.#epoch) return
    this.#isHelperRunning = true
    // Another one was chosen meanwhile.
    if (micDeviceName !== this.#micDeviceName) void this.#changeMicrophone()
  }

  /** Starts and stops of the helper, one after the other. */
  #enqueueNative<T>(step: () => T | Promise<T>): Promise<T> {
    const result = this.#nativeQueue.then(step)
    // The queue swallows the error so that later steps still run, while the caller gets it through
    // the result.
    this.#nativeQueue = result.catch(() => {})
    return result
  }

  #startWatchdog(): void {
    this.#watchdog.start(
      this.#nativeHelper && {
        // The watchdog's own restarts use the same queue, so they can't overlap with a change of
        // microphone or a stop.
        stop: () => this.#enqueueNative(() => this.#nativeHelper?.stop()),
        start: () => this.#restartHelper()
      }
    )
  }

  #useRendererSystemAudio(): void {
    this.#systemSource = "renderer"
    // What was judged so far belongs to the source that has just been given up.
    this.#handover.reset()
  }

  #handleEvent({ type, device, code, message }: HelperEvent): void {
    // Any event counts as a sign of life, even an error.
    this.#watchdog.noteAlive()
    // A helper that names no device listens to none, which the host is told as null.
    if (type === "started" || type === "device") this.#host.onMicDevice(device ?? null)
    if (type === "error") log.warn("[audio-streams] The audio helper reports", { code, message })
  }
}
