/*
 * Streams audio to the speech service over the desktop's RPC and gathers the text that comes back.
 * Messages wait in a queue until the socket has opened, then go out directly. Answers pass through
 * the reducer, which holds the transcript so far; one promise settles the session, resolved by the
 * final text or rejected by the first failure.
 */
import type { VoiceSocketEvent } from "#shared/desktop/voice-input/rpc.ts"
import { SAMPLE_RATE } from "#shared/records/meetings/audioChannels.ts"
import { voiceInputMessages, type VoiceInputClientMessage } from "#shared/service/voiceInput.ts"
import { bytesToBase64 } from "../../../../base/desktop-api/index.ts"
import { endSubscription, ipc, onEvents } from "../../../../base/rpc/index.ts"
import { convertWSMessageEventToText } from "./convertWSMessageEventToText.ts"
import { rttReducer, type RealtimeTranscription } from "./rttReducer.ts"
import { WebSocketClosedError } from "./WebSocketClosedError.ts"

export interface RealtimeListener {
  /** Hears all that was said up to now, after each word. */
  readonly onTranscript: (transcript: string) => void
  /** No more words come. */
  readonly onFailure: () => void
}

/** The service writes down what it hears, while somebody speaks. */
export class RealtimeSession {
  readonly #sessionId = crypto.randomUUID()
  readonly #listener: RealtimeListener
  readonly #transcript = Promise.withResolvers<string>()
  readonly #close: () => void
  #isOver = false
  #data: RealtimeTranscription = { transcript: "", isReady: false }
  /** What was said before the service was there. Null from then on. */
  #waiting: VoiceInputClientMessage[] | null = [{ type: "session.update", sampleRate: SAMPLE_RATE }]

  constructor(listener: RealtimeListener) {
    this.#listener = listener
    // Each way of failing ends here, also `close()`. The handler also keeps a rejection from
    // counting as unhandled when nobody has called `finish()`.
    this.#transcript.promise.catch(() => this.#listener.onFailure())
    const events = ipc.subscription("voiceInput.connect", { sessionId: this.#sessionId })
    const stop = onEvents(events, (event) => this.#take(event))
    this.#close = () => {
      stop()
      endSubscription(events)
    }
  }

  hear(chunk: ArrayBuffer): void {
    this.#send({ type: "audio.append", audio: bytesToBase64(new Uint8Array(chunk)) })
  }

  /** Gives all that was said, put right. */
  finish(): Promise<string> {
    // Takes the same queue as the audio, so the end can't overtake chunks that still wait for the
    // socket.
    this.#send({ type: "audio.end" })
    return this.#transcript.promise
  }

  close(): void {
    this.#fail(new Error("The session was closed"))
  }

  #send(message: VoiceInputClientMessage): void {
    if (this.#isOver) return
    if (this.#waiting) this.#waiting.push(message)
    else {
      const order = { sessionId: this.#sessionId, message: JSON.stringify(message) }
      ipc.command("voiceInput.send", order).catch((error: unknown) => this.#fail(error))
    }
  }

  #take(event: VoiceSocketEvent): void {
    switch (event.type) {
      case "opened": {
        const waiting = this.#waiting ?? []
        // Has to come before the loop: otherwise `#send` would push each message back into the
        // very array that is being walked, and the loop would never end.
        this.#waiting = null
        for (const message of waiting) this.#send(message)
        break
      }
      case "message":
        try {
          this.#read(convertWSMessageEventToText(event))
        } catch (error) {
          // Unreadable data, broken JSON and an error reported by the service all end the session.
          this.#fail(error)
        }
        break
      case "closed":
        this.#fail(new WebSocketClosedError(event.code, event.reason))
        break
      default:
        event satisfies never
    }
  }

  #read(text: string): void {
    const { data: message } = voiceInputMessages.service.safeParse(JSON.parse(text))
    // A later service may say more.
    if (!message) return
    const { data, done } = rttReducer(this.#data, message)
    // Compares for any difference, not for length: a message that leaves the text as it was, such
    // as a ready signal, tells the listener nothing.
    const isLonger = data.transcript !== this.#data.transcript
    this.#data = data
    if (done) {
      // The final text goes only to whoever awaits `finish()`, not to `onTranscript`.
      this.#transcript.resolve(data.transcript)
      this.#close()
    } else if (isLonger) this.#listener.onTranscript(data.transcript)
  }

  #fail(error: unknown): void {
    // Set first, so that audio that still comes in is dropped. A later failure changes nothing, as
    // a settled promise ignores further rejections.
    this.#isOver = true
    this.#waiting = []
    this.#transcript.reject(error)
    this.#close()
  }
}
