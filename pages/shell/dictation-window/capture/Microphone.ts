/*
 * Turns snapshots of the dictation into an open or closed microphone and reports what happened as
 * commands. A change of session in follow ends the running capture and begins the next. Opening
 * takes time, so the beginning compares its session with the current one again after waiting.
 * Reports are repeated by insist until they get through.
 */
import {
  type AudioInput,
  type DictationAPI,
  type DictationCommand,
  type DictationSnapshot,
  isRecording,
  isTranscribing
} from "#shared/desktop/dictation/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { acquireRecorder, CaptureError, type RecorderHandle } from "./acquireRecorder.ts"
import { Capture } from "./Capture.ts"
import { canOpenAtPress, chooseMicrophone } from "./chooseMicrophone.ts"
import { insist } from "./insist.ts"

/** Who holds a single key may be about to press another one with it. */
const SINGLE_KEY_PAUSE_MS = 120
/**
 * Tested against the label without regard to case, so "MacBook Pro Microphone" counts as built in.
 */
const builtIn = /built-?in|internal|integrated|macbook/i

type Send = (command: DictationCommand) => Promise<unknown>

/** Listens for as long as the main process says that somebody dictates. */
export class Microphone {
  readonly #send: Send
  readonly #saveSound: DictationAPI["saveSound"]
  /**
   * The session to record for now. It changes at once in follow, while a capture may still be
   * opening for an older one.
   */
  #sessionId: string | null = null
  /**
   * Stays after a session has ended, so that its transcribing snapshot is not taken for one that
   * this page missed.
   */
  #lastSessionId: string | null = null
  /**
   * Null also while a microphone is being opened.
   */
  #capture: Capture | null = null
  readonly #changes = new Listeners()

  constructor(send: Send, saveSound: DictationAPI["saveSound"]) {
    this.#send = send
    this.#saveSound = saveSound
    // Covers later changes; the list as it is at the start has to be asked for with tellInputs.
    navigator.mediaDevices.addEventListener("devicechange", () => void this.tellInputs())
  }

  /** What it hears now. */
  readonly getStream = (): MediaStream | null => this.#capture?.stream ?? null

  readonly subscribe = (listener: () => void): (() => void) => this.#changes.subscribe(listener)

  async tellInputs(): Promise<void> {
    const devices = await navigator.mediaDevices.enumerateDevices()
    const audioInputs = devices
      .filter(({ kind }) => kind === "audioinput")
      .map(({ deviceId, kind, groupId, label }): AudioInput => ({
        deviceId,
        kind,
        groupId,
        label,
        isBuiltIn: deviceId !== "default" && builtIn.test(label)
      }))
    await insist(() => this.#send({ _tag: "AudioInputsChanged", audioInputs }))
  }

  /**
   * Can be called with every snapshot: the same session twice changes nothing.
   */
  follow(snapshot: DictationSnapshot): void {
    const { surface } = snapshot
    const wanted = isRecording(surface) ? surface.sessionId : null
    const before = this.#sessionId
    if (wanted !== before) {
      this.#sessionId = wanted
      this.#lastSessionId = wanted ?? before
      const capture = this.#capture
      // Taken away before it is ended, so that the beginning that waits for its stop sees that it
      // is no longer current and does not report the end a second time. Without a capture yet, the
      // beginning reports the end itself.
      this.#setCapture(null)
      if (before !== null && capture) void this.#end(before, capture)
      if (wanted !== null) void this.#begin(wanted, snapshot)
    }
    if (
      isTranscribing(surface) &&
      surface.awaitsClip &&
      surface.sessionId !== this.#lastSessionId
    ) {
      // The keys went up before this page knew that they were down.
      this.#lastSessionId = surface.sessionId
      void this.#tellEnd(surface.sessionId, 0)
    }
  }

  async #begin(sessionId: string, snapshot: DictationSnapshot): Promise<void> {
    const { audioInputs, microphoneId, canUseBuiltInMicrophone, shortcut } = snapshot
    const deviceId = chooseMicrophone(audioInputs, microphoneId, canUseBuiltInMicrophone)
    // A shortcut such as "Ctrl+Alt+Space" is certain once it is pressed; "RightAlt" alone may
    // still become part of another.
    const isSingleKey = snapshot.pressedSessionId !== null && !shortcut.includes("+")
    if (isSingleKey && !canOpenAtPress(audioInputs, deviceId)) {
      await new Promise((resolve) => setTimeout(resolve, SINGLE_KEY_PAUSE_MS))
    }
    try {
      // The session may have ended during the pause, and then no microphone is opened at all. The
      // next line asks again, because it may also end while one is being opened.
      const handle = this.#sessionId === sessionId ? await openMicrophone(deviceId) : null
      if (!handle || this.#sessionId !== sessionId) {
        handle?.release()
        await this.#tellEnd(sessionId, 0)
        return
      }
      const capture = new Capture(sessionId, handle, this.#saveSound)
      this.#setCapture(capture)
      await insist(() => this.#send({ _tag: "CaptureStarted", sessionId }))
      // Settles when the recorder stops for whatever reason. If the capture is still the current
      // one, nobody asked for that, as when the microphone is unplugged, and the end is reported
      // from here.
      await capture.whenEnded()
      if (this.#capture !== capture) return
      this.#setCapture(null)
      await this.#end(sessionId, capture)
    } catch (error) {
      const reason = error instanceof CaptureError ? error.reason : "failed"
      await insist(() => this.#send({ _tag: "CaptureFailed", sessionId, reason }))
    }
  }

  #setCapture(capture: Capture | null): void {
    // Set before the listeners are told, since they read the stream right away.
    this.#capture = capture
    this.#changes.tell()
  }

  async #end(sessionId: string, capture: Capture): Promise<void> {
    // The length is known after the last piece of sound has been saved, so the end is not reported
    // ahead of the sound.
    await this.#tellEnd(sessionId, await capture.finish())
  }

  #tellEnd(sessionId: string, durationMs: number): Promise<void> {
    return insist(() => this.#send({ _tag: "CaptureEnded", sessionId, durationMs }))
  }
}

/** One that has just been unplugged leaves the system's choice. */
async function openMicrophone(deviceId: string | null): Promise<RecorderHandle> {
  try {
    return await acquireRecorder(deviceId)
  } catch (error) {
    // Only a missing device leads to a second try, and only if a particular one was asked for. A
    // refusal would meet the system's choice too.
    if (deviceId === null || (error as CaptureError).reason !== "no_microphone") throw error
    return acquireRecorder(null)
  }
}
