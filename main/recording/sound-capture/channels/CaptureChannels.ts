/*
 * Runs one capture at a time, taking each side from the native helper or from the recorder window,
 * and passes the sound through `AudioStreams` to the recording. `resumeCapture` sets a context
 * that marks its capture as the current one, and compares it after waiting to see whether a stop
 * or a newer start came between. Starts through the window wait on a `PendingCaptureStart`, which
 * `#handleMessage` resolves and a stop rejects. Wishes for a microphone come from the user, the
 * meeting app and device changes, and meet in `#requestMicIfChanged`. Call `initCaptureIPC` before
 * the first capture, or the window's messages go unheard.
 */
import {
  RecordingChannels,
  type MicRequest,
  type WindowMicrophones
} from "#shared/desktop/recording/channels.ts"
import type { Microphone } from "#shared/desktop/recording/rpc.ts"
import type { Command } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { getMeetingAppMicName } from "../microphones/meetingApps.ts"
import type { MicMonitor } from "../microphones/MicMonitor.ts"
import type {
  AudioConsumer,
  CaptureCallbacks,
  CaptureResult,
  SoundCapture
} from "../SoundCapture.ts"
import { CaptureSources } from "../sources/CaptureSources.ts"
import { AudioStreams } from "../streams/AudioStreams.ts"
import { PendingCaptureStart } from "./PendingCaptureStart.ts"
import type { RecorderWindowLink } from "./RecorderWindowLink.ts"

/** Before that the microphone may just be opening. */
const MIC_REOPEN_REPORT = 2
/** Meeting apps let go of the microphone for a moment when they change it. */
const MIC_RELEASE_DELAY_MS = 3000

const log = getLogger("recording")

export interface CaptureHost {
  readonly window: RecorderWindowLink
  readonly micMonitor: MicMonitor
  /** See `findAudioHelper`. */
  readonly helperCommand: Command | null
  readonly platform: NodeJS.Platform
  /** The microphone that the user has chosen, by its name. Null: as the meeting app, or else the system's own. */
  readonly micDeviceChoice: {
    readonly read: () => string | null
    readonly write: (name: string | null) => void
  }
  /** Whether a recording may start. Without the right to the speakers it has the microphone alone. */
  readonly requestRecordingPermissions: () => Promise<boolean>
  /** Where macOS lets people choose which programs hear the speakers. */
  readonly openSystemAudioSettings: () => Promise<void>
}

/**
 * Made anew by each `resumeCapture` and compared by reference, so two starts with the same
 * callbacks still differ.
 */
interface CaptureContext {
  readonly callbacks: CaptureCallbacks
  readonly onAudioChunk: AudioConsumer
}

/** Both sides of a meeting, from the audio helper or through the recorder window. */
export class CaptureChannels implements SoundCapture {
  readonly #host: CaptureHost
  readonly #sources: CaptureSources
  readonly #streams: AudioStreams
  readonly #micListeners = new Set<() => void>()
  /** Null while nothing is captured. */
  #activeCaptureContext: CaptureContext | null = null
  /**
   * Set while `#runRecorderCapture` waits for the speakers. Whether it is null decides what a
   * readiness message or an error from the window means.
   */
  #pendingCaptureStart: PendingCaptureStart | null = null
  /** Until the recorder window's microphone is heard. */
  #pendingMicStart: PendingCaptureStart | null = null
  #isMicMissing = false
  /**
   * What is heard now, as the helper or the window reports it, while `#requestedMicNames` is what
   * was last asked for. The two can differ while a device opens or when the wanted one is not
   * there.
   */
  #activeMicName: string | null = null
  /** Where no helper knows them. */
  #windowMicNames: readonly string[] = []
  #requestedMicNames: readonly string[] = []
  #micReleaseTimer: NodeJS.Timeout | undefined
  #unfollowMicApps: (() => void) | null = null
  #listenersAttached = false

  constructor(host: CaptureHost) {
    const { window, helperCommand, platform } = host
    this.#host = host
    // Some of these callbacks reach `#streams`, which is set only afterwards, so none of them may
    // run before the constructor is done.
    this.#sources = new CaptureSources({
      helperCommand,
      platform,
      dismissRendererLoopback: () => window.sendToRecordingWindow(RecordingChannels.STOP),
      restartRendererLoopback: () => void this.#runRecorderCapture(),
      onMicMissing: (attempt) => this.handleMicMissing(attempt),
      onMicBack: () => {
        this.#isMicMissing = false
        this.#activeCaptureContext?.callbacks.onMicBack()
      },
      onMicDevice: (name) => this.#handleMicDevice(name)
    })
    this.#streams = new AudioStreams(this.#sources)
  }

  /** Once, at the start of the app. */
  initCaptureIPC(): void {
    // A second set of listeners would push each chunk of the window twice.
    if (this.#listenersAttached) return
    this.#listenersAttached = true
    this.#host.window.onMessage((channel, payload) => this.#handleMessage(channel, payload))
    this.#host.window.onReloaded(() => void this.handleRecorderReloaded())
    this.#sources.prepare()
    if (this.#streams.getMicSource() === "renderer") void this.#askForMicrophones()
  }

  async resumeCapture(
    callbacks: CaptureCallbacks,
    onAudioChunk: AudioConsumer
  ): Promise<CaptureResult | null> {
    log.info("Resuming audio capture")
    const context = { callbacks, onAudioChunk }
    // Set before the start, because reports of a missing microphone and changes of device are
    // ignored without a context.
    this.#activeCaptureContext = context
    this.#isMicMissing = false
    try {
      const result = await this.#startAllCapture(context)
      // After a stop or a newer start during the wait the context is another one. Then the result
      // is withheld, and the stop below is skipped so that it can't end the newer capture.
      if (result && this.#activeCaptureContext === context) {
        log.info("Audio capture resumed successfully")
        this.#followMicApps()
        return result
      }
    } catch (error) {
      log.error("Audio capture failed to start", { error })
    }
    if (this.#activeCaptureContext === context) await this.stopCapture()
    return null
  }

  async restartCapture(): Promise<CaptureResult | null> {
    log.info("Restarting audio capture")
    // The earlier wait ends with null. A start that is still in progress takes that as no system
    // audio and goes on with the microphone.
    this.#pendingCaptureStart?.reject("Capture restarting")
    if (this.#isMicMissing && this.#streams.getMicSource() === "renderer") {
      this.requestMic("mic_missing")
    }
    if ((await this.#streams.restartSystem()) === "native") {
      log.info("Native system audio restarted successfully")
      return { systemAudioAvailable: true, lastDataTimestamp: performance.now() }
    }
    const systemAudioAvailable = await this.#runRecorderCapture()
    // Null means that the window capture failed or isn't possible here. False means that the
    // window answered without system audio, which still counts as a restart.
    if (systemAudioAvailable === null) {
      log.warn("Failed to restart audio capture")
      return null
    }
    log.info("Audio capture restarted", { systemAudioAvailable })
    return { systemAudioAvailable, lastDataTimestamp: performance.now() }
  }

  /**
   * All but the last step runs before the first await. A `resumeCapture` called right after this
   * therefore sets its context later than the line that clears it, and keeps it.
   */
  async stopCapture(): Promise<void> {
    clearTimeout(this.#micReleaseTimer)
    this.#unfollowMicApps?.()
    this.#unfollowMicApps = null
    // Without these rejections a start that waits for the window would go on until its time runs
    // out.
    this.#pendingCaptureStart?.reject("Capture stopped")
    this.#pendingMicStart?.reject("Capture stopped")
    if (this.#host.window.isThere()) this.#host.window.sendToRecordingWindow(RecordingChannels.STOP)
    // Cleared before the listeners are told, so that a listener that chooses a microphone in
    // answer opens nothing.
    this.#activeCaptureContext = null
    this.#activeMicName = null
    this.#tellMicrophone()
    await this.#streams.stop()
  }

  getLastMicChunk(): Uint8Array | null {
    return this.#streams.getLastMicChunk()
  }

  /** What people can choose from, and what is in use. */
  getMicrophone(): Microphone {
    const { micMonitor, micDeviceChoice } = this.#host
    // The monitor's list wins even when it is empty. The window's names count only where the
    // monitor has no list at all.
    return {
      names: micMonitor.current?.microphones ?? this.#windowMicNames,
      chosen: micDeviceChoice.read(),
      active: this.#activeMicName
    }
  }

  /** Tells of each change of `getMicrophone`. Returns how to end it. */
  followMicrophone(listener: () => void): () => void {
    // A function of its own for each call: the set would hold the same listener just once, and
    // ending one subscription would end the other too.
    const own = (): void => listener()
    this.#micListeners.add(own)
    const unfollow = this.#host.micMonitor.follow(own)
    return () => {
      this.#micListeners.delete(own)
      unfollow()
    }
  }

  chooseMicrophone(name: string | null): void {
    // Written before the listeners are told, as they read it back through `getMicrophone`. Without
    // a capture nothing is requested, and the next start reads the choice.
    this.#host.micDeviceChoice.write(name)
    this.#tellMicrophone()
    this.#requestMicIfChanged("mic_chosen")
  }

  requestMic(reason: string): void {
    const { window, micDeviceChoice } = this.#host
    const deviceNames = this.#getMicDeviceNames()
    // Noted before the request goes out, so that reports of a device opening don't ask for the
    // same names again.
    this.#requestedMicNames = deviceNames
    log.info("Requesting the mic", {
      reason,
      hasChoice: micDeviceChoice.read() !== null,
      followsMeetingApp: this.#getMeetingAppMicName() !== null
    })
    if (this.#streams.getMicSource() === "native") {
      // The helper is given the first name only, or null when there is none, while the window gets
      // the whole list.
      void this.#streams.setMicDeviceName(deviceNames[0] ?? null)
    } else if (window.isThere()) {
      const request: MicRequest = { deviceNames, reason }
      window.sendToRecordingWindow(RecordingChannels.START_MIC_CAPTURE, request)
    } else {
      log.warn("Cannot open the mic: recording window not available")
    }
  }

  handleMicMissing(attempt: number): void {
    if (!this.#activeCaptureContext) return
    log.warn("No microphone audio", { attempt })
    this.#isMicMissing = true
    // Attempt 1 tells the recording of the loss. From attempt 2 on the window is asked again each
    // time, without telling the loss a second time.
    if (attempt === 1) {
      this.#activeCaptureContext.callbacks.onMicLost(new Error("No microphone audio"))
    }
    if (attempt >= MIC_REOPEN_REPORT && this.#streams.getMicSource() === "renderer") {
      this.requestMic("mic_missing")
    }
  }

  handleMicAppsChange(): void {
    // If the app lets go of "Headset" and holds "Webcam" a second later, the release is forgotten
    // here and "Webcam" is asked for at once. Only after 3 seconds with none held does the choice
    // fall back to the user's or to no name.
    clearTimeout(this.#micReleaseTimer)
    if (!this.#activeCaptureContext) return
    if (this.#getMeetingAppMicName() !== null) {
      this.#requestMicIfChanged("meeting_app_mic")
      return
    }
    this.#micReleaseTimer = setTimeout(
      () => this.#requestMicIfChanged("meeting_app_mic_released"),
      MIC_RELEASE_DELAY_MS
    )
  }

  async handleRecorderReloaded(): Promise<void> {
    if (!this.#activeCaptureContext) return
    log.warn("Recorder window reloaded during capture, reopening its streams")
    // A side that the helper carries was not touched by the reload and is left as it is.
    if (this.#streams.getMicSource() === "renderer") this.requestMic("recorder_reloaded")
    if (this.#streams.getSystemSource() === "renderer") await this.#runRecorderCapture()
  }

  async #startAllCapture({
    callbacks,
    onAudioChunk
  }: CaptureContext): Promise<CaptureResult | null> {
    if (!(await this.#host.requestRecordingPermissions())) {
      log.warn("The system lets the app use no microphone")
      return null
    }
    const names = this.#getMicDeviceNames()
    this.#requestedMicNames = names
    const systemSource = await this.#streams.start(
      {
        onFrame: onAudioChunk,
        onSystemChunk: (chunk) => callbacks.onDataChunk(chunk, performance.now()),
        onSystemError: callbacks.onSystemError
      },
      names[0] ?? null
    )
    if (!systemSource) return null
    // The microphone has to be heard before the window is asked for the speakers, and without it
    // the whole start fails.
    if (this.#streams.getMicSource() === "renderer" && !(await this.#openRendererMic())) return null
    // A native source needs no window. Otherwise null and false both become false here, since
    // missing speakers don't keep a recording from starting.
    const systemAudioAvailable =
      systemSource === "native" ||
      ((await this.#runRecorderCapture({ shouldFocusRecordingWindow: true })) ?? false)
    return { systemAudioAvailable, lastDataTimestamp: performance.now() }
  }

  /** Resolves to whether it is heard. */
  async #openRendererMic(): Promise<boolean> {
    const opening = new PendingCaptureStart()
    // In place before the first await, so that a stop can end the wait even while the page loads.
    this.#pendingMicStart = opening
    try {
      await Promise.race([this.#host.window.whenLoaded(), opening.result])
      // Begins only when the page is there, so a slow load doesn't use up the time for opening the
      // microphone.
      opening.startCaptureStartupTimeout()
      this.requestMic("start")
      return await opening.result
    } catch (error) {
      log.warn("No microphone was heard", { error })
      return false
    } finally {
      // Settles a wait that is still open, as after a failed load. The field is emptied only if it
      // holds this wait, since a newer start may have put its own there.
      opening.resolve(false)
      if (this.#pendingMicStart === opening) this.#pendingMicStart = null
    }
  }

  /** Has the recorder window listen to the speakers. Null when that failed, else whether they are heard. */
  async #runRecorderCapture({ shouldFocusRecordingWindow = false } = {}): Promise<boolean | null> {
    const { window, platform } = this.#host
    // There the browser gives the speakers' sound only to people who choose it each time.
    if (platform === "linux") return null
    // Taken before the page is awaited, so that the earlier wait ends at once and a stop or
    // restart can reject this one during the load.
    const pending = this.#waitForRendererCaptureReady()
    let restoreFocus: (() => void) | undefined
    try {
      await Promise.race([window.whenLoaded(), pending.result])
      // The `finally` below gives the focus back on success, failure and timeout alike.
      if (shouldFocusRecordingWindow) restoreFocus = window.focusRecordingWindowForCaptureStart()
      window.sendToRecordingWindow(RecordingChannels.START_SYSTEM_CAPTURE)
      pending.startCaptureStartupTimeout()
      return await pending.result
    } catch (error) {
      log.warn("Recorder capture failed to start", { error })
      return null
    } finally {
      restoreFocus?.()
      pending.resolve(false)
      if (this.#pendingCaptureStart === pending) this.#pendingCaptureStart = null
    }
  }

  /** In place of an earlier wait. */
  #waitForRendererCaptureReady(): PendingCaptureStart {
    // Readiness goes only to the wait in the field, so the one it replaces would get no answer and
    // has to be ended here.
    this.#pendingCaptureStart?.reject("Capture startup was superseded")
    const pending = new PendingCaptureStart()
    this.#pendingCaptureStart = pending
    return pending
  }

  #handleMessage(channel: string, payload: unknown): void {
    switch (channel) {
      case RecordingChannels.MIC_CHUNK:
        if (!(payload instanceof Uint8Array)) return
        // The first chunk of sound ends the wait for the microphone. `MIC_STREAM_STARTED` alone
        // doesn't, as an open stream may still give nothing.
        this.#pendingMicStart?.resolve(true)
        this.#streams.pushRendererMic(payload)
        break
      case RecordingChannels.SYSTEM_CHUNK:
        if (payload instanceof Uint8Array) this.#streams.pushRendererSystem(payload)
        break
      case RecordingChannels.MIC_STREAM_STARTED:
        this.#streams.startMicStream()
        break
      case RecordingChannels.MICROPHONES:
        this.#handleWindowMicrophones(payload as WindowMicrophones)
        break
      case RecordingChannels.CAPTURE_READY:
        this.#handleCaptureReady(payload)
        break
      case RecordingChannels.SYSTEM_CAPTURE_ERROR:
        this.#handleSystemCaptureError(String(payload))
        break
    }
  }

  #handleWindowMicrophones({ names, active }: WindowMicrophones): void {
    // Beside a helper the window hears nothing.
    if (this.#streams.getMicSource() !== "renderer") return
    this.#windowMicNames = names
    // What it has said before it stopped may come late.
    this.#handleMicDevice(this.#activeCaptureContext ? active : null)
  }

  /** The meeting is heard with another microphone from now on. Null for none. */
  #handleMicDevice(name: string | null): void {
    this.#activeMicName = name
    this.#tellMicrophone()
    // Needed for a wish that was already met when it was made. With "Webcam" in use, choosing
    // "Webcam" sends no request. If the device then changes to "Headset", the wanted list
    // ["Webcam"] differs from what was last requested, and it is asked for now.
    this.#requestMicIfChanged("device_changed")
  }

  /** Each change is told afterwards. */
  async #askForMicrophones(): Promise<void> {
    const { window } = this.#host
    await window.whenLoaded()
    window.sendToRecordingWindow(RecordingChannels.LIST_MICROPHONES)
  }

  #handleCaptureReady(payload: unknown): void {
    const { systemAudioAvailable, isPermissionDenied } = readReadiness(payload)
    if (systemAudioAvailable) this.#streams.startSystemStream()
    if (isPermissionDenied) {
      log.warn("System audio recording permission denied")
      if (this.#host.platform === "darwin") {
        this.#host.openSystemAudioSettings().catch((error: unknown) => {
          log.warn("Could not open the screen recording settings", { error })
        })
      }
    }
    // A waiting start or restart gets the answer. With a capture but no wait there is nothing to
    // settle. With neither, the window has opened the speakers too late and is told to stop, or it
    // would go on listening.
    if (this.#pendingCaptureStart) {
      this.#pendingCaptureStart.resolve(systemAudioAvailable)
    } else if (!this.#activeCaptureContext) {
      log.warn("Late renderer capture readiness after capture stopped")
      this.#host.window.sendToRecordingWindow(RecordingChannels.STOP)
    }
  }

  #handleSystemCaptureError(message: string): void {
    // The others are heard through the helper, so the recording loses nothing and isn't told.
    if (this.#streams.getSystemSource() === "native") {
      log.warn("Chromium loopback beside the native helper failed", { message })
      return
    }
    log.warn("System audio capture error; preserving microphone capture", { message })
    // During a start or restart the failure travels in its result. Only when nobody waits does the
    // callback tell of it, so it is reported once.
    if (this.#pendingCaptureStart) this.#pendingCaptureStart.resolve(false)
    else this.#activeCaptureContext?.callbacks.onSystemError(new Error(message))
  }

  #followMicApps(): void {
    // Keeps to one subscription when capture is resumed twice without a stop. `stopCapture` sets
    // it back to null, so the next start follows again.
    this.#unfollowMicApps ??= this.#host.micMonitor.follow(() => this.handleMicAppsChange())
  }

  #getMeetingAppMicName(): string | null {
    return getMeetingAppMicName(this.#host.micMonitor.currentMicApps)
  }

  /** The most wanted first. */
  #getMicDeviceNames(): readonly string[] {
    const names = [this.#host.micDeviceChoice.read(), this.#getMeetingAppMicName()]
    // The set keeps the order and drops a repeated name: choice "Webcam" and app "Headset" give
    // both in that order, "Headset" twice gives it once, and neither gives an empty list.
    return [...new Set(names.filter((name) => name !== null))]
  }

  #requestMicIfChanged(reason: string): void {
    if (!this.#activeCaptureContext) return
    const names = this.#getMicDeviceNames()
    // To ask for what is heard already would only interrupt it.
    if (names.length > 0 && names[0] === this.#activeMicName) return
    // The whole list counts, not only its first name. From ["Headset"] to an empty list is a
    // change and asks again without a name; from empty to empty is none.
    if (names.join("\n") !== this.#requestedMicNames.join("\n")) this.requestMic(reason)
  }

  #tellMicrophone(): void {
    for (const listener of this.#micListeners) listener()
  }
}

/**
 * `Object` turns null or undefined into an empty object, so reading the fields can't throw. Only
 * `true` itself counts, so 1 or "true" is read as false.
 */
function readReadiness(payload: unknown) {
  const { systemAudioAvailable, isPermissionDenied } = Object(payload) as Record<string, unknown>
  return {
    systemAudioAvailable: systemAudioAvailable === true,
    isPermissionDenied: isPermissionDenied === true
  }
}
