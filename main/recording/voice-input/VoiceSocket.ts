/*
 * Holds one WebSocket to the voice input path and turns what happens on it into events for the
 * `tell` callback. Constructing it starts the connection at once: the address and the handshake
 * are awaited first, then the socket is opened. Failures of these steps and of the socket itself
 * meet in one place, which reports a closure and closes. Once closed from this side, it tells
 * nothing more.
 */
import { WebSocket } from "ws"
import type { VoiceSocketEvent } from "#shared/desktop/voice-input/rpc.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { VOICE_INPUT_PATH } from "#shared/service/voiceInput.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { BuildWendleWsHandshakeOptions } from "../../service/account/index.ts"

const MAX_MESSAGE_BYTES = 1024 * 1024
/** Browsers say so of a connection that has never been there, or has broken. */
const ABNORMAL_CLOSURE = 1006

const logger = getLogger("voiceInput")

export interface VoiceSocketOptions {
  /** Null where the service writes nothing down while people speak. */
  readonly resolveURL: () => Promise<string | null>
  readonly buildHandshake: BuildWendleWsHandshakeOptions
  readonly tell: (event: VoiceSocketEvent) => void
}

/** One connection to the service, for as long as somebody speaks into a message. */
export class VoiceSocket {
  readonly #options: VoiceSocketOptions
  #socket: WebSocket | null = null
  #isClosed = false

  constructor(options: VoiceSocketOptions) {
    this.#options = options
    void this.#connect()
  }

  send(message: string): void {
    // What is sent before the socket is open, or after it has closed, is dropped and not queued,
    // so callers have to wait for the "opened" event.
    if (this.#socket?.readyState === WebSocket.OPEN) this.#socket.send(message)
  }

  close(): void {
    // Set before terminating, because ending the socket makes it emit events of its own, which
    // must no longer be told.
    this.#isClosed = true
    this.#socket?.terminate()
  }

  async #connect(): Promise<void> {
    const { resolveURL, buildHandshake } = this.#options
    try {
      const origin = await resolveURL()
      if (origin === null) throw new Error("This service writes nothing down while people speak")
      const wsUrl = `${origin}${VOICE_INPUT_PATH}`
      const logLabel = { logger, socketName: "voice input" }
      const { isViaProxy: _, ...handshake } = await buildHandshake({ wsUrl, logLabel })
      // If `close` was called during the awaits above, it found no socket to terminate; one opened
      // now would stay open with nobody to end it.
      if (!this.#isClosed) this.#open(wsUrl, handshake)
    } catch (error) {
      this.#fail(error)
    }
  }

  #open(wsUrl: string, handshake: object): void {
    this.#socket = new WebSocket(wsUrl, {
      ...handshake,
      maxPayload: MAX_MESSAGE_BYTES,
      perMessageDeflate: false
    })
      .on("open", () => this.#tell({ type: "opened" }))
      .on("message", (data, isBinary) =>
        this.#tell({
          type: "message",
          data: isBinary ? (data as Buffer) : (data as Buffer).toString()
        })
      )
      .on("error", (error) => this.#fail(error))
      .on("close", (code, reason) => this.#tell({ type: "closed", code, reason: String(reason) }))
  }

  #fail(error: unknown): void {
    if (this.#isClosed) return
    logger.warn("The voice input has no connection", { error })
    const reason = messageOf(error)
    // Told before closing, since `close` sets the flag that silences `#tell`. The socket's own
    // "close" after an error is then ignored, and the listener hears of one closure instead of
    // two.
    this.#tell({ type: "closed", code: ABNORMAL_CLOSURE, reason })
    this.close()
  }

  #tell(event: VoiceSocketEvent): void {
    if (!this.#isClosed) this.#options.tell(event)
  }
}
