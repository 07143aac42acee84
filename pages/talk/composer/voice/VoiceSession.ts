import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { takeMicrophone } from "../../../parts/voice/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { LiveTranscript } from "../editor/dictation/LiveTranscript.ts"
import type { RichTextEditorHandle } from "../editor/RichTextEditorHandle.ts"
import { RealtimeSession } from "./realtime/RealtimeSession.ts"
import type { AudioRecorder } from "./recorder/AudioRecorder.ts"
import { openMicrophone, type Microphone } from "./recorder/openMicrophone.ts"
import { transcribeRecording } from "./transcribeRecording.ts"
import type { Listening, VoicedComposer } from "./VoicedComposer.ts"

/** After the last word. Then the service gets the whole recording instead. */
const STOP_TIMEOUT_MS = 8000
/** Whoever has forgotten the microphone doesn't want to be heard any longer. */
const LONGEST_RECORDING_MS = 10 * 60_000

export interface VoiceSessionOptions {
  readonly composer: VoicedComposer
  readonly editor: RichTextEditorHandle
  readonly recorder: AudioRecorder
  /** Nothing more will come, unless somebody tries again. */
  readonly onEnd: () => void
  readonly onError: (error: unknown, retry: () => Promise<unknown>) => void
  /** It was quiet all the time. */
  readonly onSilence: () => void
}

/** What somebody says into one message, until the last word stands in it. */
export class VoiceSession implements Listening {
  readonly #options: VoiceSessionOptions
  readonly #words: LiveTranscript
  readonly #realtime: RealtimeSession
  readonly #listeners = new Listeners()
  #microphone: Microphone | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #giveMicrophoneBack: (() => void) | undefined
  #stopKeeping: (() => void) | undefined
  #hasWords = true
  #isFinishing = false
  #finished: Promise<boolean> | null = null
  #isDropped = false

  /** Fails when there is no microphone, or none that may be heard. */
  static async open(options: VoiceSessionOptions): Promise<VoiceSession> {
    const session = new VoiceSession(options)
    await session.#listen()
    return session
  }

  private constructor(options: VoiceSessionOptions) {
    this.#options = options
    this.#words = new LiveTranscript(options.editor)
    this.#realtime = new RealtimeSession({
      onTranscript: (transcript) => {
        // A draft waits for the whole text.
        if (options.editor.view) this.#words.write(transcript)
      },
      onFailure: () => {
        this.#hasWords = false
        this.#listeners.tell()
      }
    })
  }

  readonly subscribe = this.#listeners.subscribe

  /** Whether words come while somebody speaks, and not only at the end. */
  readonly hasWords = (): boolean => this.#hasWords

  /** The microphone is closed, and the last words are on their way. */
  readonly isFinishing = (): boolean => this.#isFinishing

  /** How loud it is now, from 0 to 1. */
  readonly readLevel = (): number => this.#microphone?.readLevel() ?? 0

  /** Closes the microphone. */
  finish(): Promise<boolean> {
    this.#finished ??= this.#finish()
    return this.#finished
  }

  async #listen(): Promise<void> {
    try {
      this.#microphone = await openMicrophone({
        onChunk: (chunk) => this.#realtime.hear(chunk),
        onEnded: () => void this.finish()
      })
      this.#options.recorder.start(this.#microphone.stream)
    } catch (error) {
      this.#microphone?.close()
      this.#realtime.close()
      this.#words.end()
      throw error
    }
    this.#giveMicrophoneBack = takeMicrophone(() => void this.finish())
    this.#timer = setTimeout(() => void this.finish(), LONGEST_RECORDING_MS)
    this.#keep()
    document.addEventListener("visibilitychange", this.#finishUnseen)
    // The system may have asked for a while whether the app may listen.
    this.#finishUnseen()
  }

  /** Nobody sees in a hidden window that it listens. */
  readonly #finishUnseen = (): void => {
    if (document.hidden) void this.finish()
  }

  async #finish(): Promise<boolean> {
    clearTimeout(this.#timer)
    document.removeEventListener("visibilitychange", this.#finishUnseen)
    this.#isFinishing = true
    this.#listeners.tell()
    await this.#microphone?.untilHeard()
    const recording = await this.#options.recorder.stop()
    this.#microphone?.close()
    this.#giveMicrophoneBack?.()
    const isWritten = recording !== null && !this.#isDropped && (await this.#writeDown(recording))
    this.#options.onEnd()
    return isWritten
  }

  async #writeDown(recording: Blob): Promise<boolean> {
    this.#keep()
    try {
      const transcript = await this.#transcribe(recording)
      if (this.#isDropped) return false
      this.#deliver(transcript)
      if (!transcript.trim()) this.#options.onSilence()
    } catch (error) {
      if (this.#isDropped) return false
      this.#words.rest()
      this.#options.onError(error, () => this.#writeDown(recording))
      return false
    } finally {
      this.#stopKeeping?.()
      this.#stopKeeping = undefined
    }
    this.#words.end()
    return true
  }

  /** By the service that has listened all the time, or else from the recording. */
  async #transcribe(recording: Blob): Promise<string> {
    try {
      return await withTimeout(STOP_TIMEOUT_MS, this.#realtime.finish())
    } catch (error) {
      // Nothing of one person goes to the service in the name of the next.
      if (this.#isDropped) throw error
      logFailure("Nobody has written down what was said while it was said", { error })
      this.#realtime.close()
      return transcribeRecording(recording)
    }
  }

  /** Who has left the composer finds the last words in its draft. */
  #deliver(transcript: string): void {
    const { composer, editor } = this.#options
    const before = editor.getContent()
    this.#words.write(transcript)
    if (!editor.view) composer.completeDraft(before, editor.getContent())
  }

  #keep(): void {
    this.#stopKeeping ??= keepForAccount({
      stop: () => {
        this.#isDropped = true
        this.#stopKeeping?.()
        this.#realtime.close()
        void this.finish()
      }
    })
  }
}
