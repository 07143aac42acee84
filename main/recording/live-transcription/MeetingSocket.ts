/*
 * Carries the messages of a live transcription over one WebSocket. A new socket puts itself into
 * its holder, where `sendMessage` finds it, and queues what is sent until the connection opens.
 * Incoming text is parsed, used as a sign of life and passed on, except for pings. Every way to
 * fail leads to `settleWithFailure`, which ends the socket for good and reports only the first
 * failure. It doesn't reconnect: that takes a new `MeetingSocket`.
 */
import { WebSocket } from "ws"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  liveTranscriptionMessages,
  type LiveTranscriptionClientMessage,
  type LiveTranscriptionServiceMessage
} from "#shared/service/liveTranscription.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { WsHandshakeOptions } from "../../service/account/index.ts"
import type { LiveStreamFailure } from "./liveStreamFailure.ts"

/** The service pings three times as often. */
const HEARTBEAT_TIMEOUT_MS = 45_000
/** Some ten seconds of sound. A line that is so slow counts as an outage. */
const MAX_UNSENT_BYTES = 2 * 1024 * 1024
/**
 * A larger message makes `ws` fail the connection, which arrives here as an "error" event.
 */
const MAX_MESSAGE_BYTES = 1024 * 1024

const log = getLogger("recording")

/** Names the connection that sends go to. */
export interface SocketHolder {
  current: MeetingSocket | null
}

/** What a service says that this version doesn't know of. */
export interface UnknownMessage {
  readonly type: "unknown"
  readonly name: string
}

export interface SocketCallbacks {
  readonly onMessage: (message: LiveTranscriptionServiceMessage | UnknownMessage) => void
  /** Once, when it has failed. */
  readonly onError: (failure: LiveStreamFailure) => void
  /**
   * The message has been handed to the socket. That doesn't mean that the service has received it.
   */
  readonly onSendAccepted: (message: LiveTranscriptionClientMessage) => void
}

/** One connection, or the attempt to make one. Once it has failed it says nothing more. */
export class MeetingSocket {
  /** When the service has said anything last, by the clock of `performance`. */
  heardAt = Number.NEGATIVE_INFINITY
  readonly #ws: WebSocket
  readonly #holder: SocketHolder
  readonly #callbacks: SocketCallbacks
  /** Until the connection is open. */
  #queue: LiveTranscriptionClientMessage[] = []
  /**
   * Goes from false to true once, by a failure or by `close`. From then on, events of the socket
   * are ignored.
   */
  #isSettled = false
  /**
   * The heartbeat is watched only after a first ping, so a service that doesn't ping isn't cut off
   * for its silence.
   */
  #hasReceivedServerPing = false
  #heartbeat: NodeJS.Timeout | undefined

  constructor(
    url: string,
    handshake: WsHandshakeOptions,
    holder: SocketHolder,
    callbacks: SocketCallbacks
  ) {
    this.#holder = holder
    this.#callbacks = callbacks
    this.#ws = new WebSocket(url, {
      ...handshake,
      maxPayload: MAX_MESSAGE_BYTES,
      perMessageDeflate: false
    })
    // Already while connecting, so that messages land in this socket's queue and aren't dropped.
    holder.current = this
    // One breakdown can raise several of these events, such as "error" and then "close". The first
    // one settles the socket, so its failure is the one reported.
    this.#ws
      .on("open", () => this.#sendQueue())
      .on("message", (data) => this.#handleSocketMessage((data as Buffer).toString()))
      .on("unexpected-response", (_request, { statusCode }) =>
        this.settleWithFailure({
          kind: "handshake_rejected",
          httpStatus: statusCode,
          wendleWsCode: null
        })
      )
      .on("error", ({ message }) =>
        this.settleWithFailure({ kind: "transport_error", message, wendleWsCode: null })
      )
      .on("close", (closeCode, reason) =>
        this.settleWithFailure({
          kind: "closed",
          closeCode,
          reason: reason.toString(),
          wendleWsCode: closeCode >= 4000 ? closeCode : null
        })
      )
  }

  /**
   * Queues while connecting, and writes at once when open. If more than `MAX_UNSENT_BYTES` are
   * still waiting to leave, the connection is given up, and this message is neither sent nor
   * reported as accepted.
   */
  send(message: LiveTranscriptionClientMessage): void {
    if (this.#ws.readyState === WebSocket.CONNECTING) {
      this.#queue.push(message)
      return
    }
    if (this.#ws.bufferedAmount > MAX_UNSENT_BYTES) {
      const failure = "The service takes sound more slowly than it is spoken"
      this.settleWithFailure({ kind: "transport_error", message: failure, wendleWsCode: null })
      return
    }
    this.#ws.send(JSON.stringify(message))
    this.#callbacks.onSendAccepted(message)
  }

  settleWithFailure(failure: LiveStreamFailure): void {
    if (this.#isSettled) return
    // Settled before the callback runs, so `onError` finds the holder empty and may put a new
    // socket there.
    this.#settle()
    this.#callbacks.onError(failure)
  }

  /** The end that we want is no failure. */
  close(): void {
    if (this.#isSettled) return
    this.#settle()
  }

  /**
   * The flag comes first because `terminate` raises events of its own, which would otherwise be
   * reported as a failure, even after a wanted `close`. The holder is emptied only if it still
   * names this socket: a newer one may have taken the place.
   */
  #settle(): void {
    this.#isSettled = true
    this.#queue = []
    clearTimeout(this.#heartbeat)
    if (this.#holder.current === this) this.#holder.current = null
    this.#ws.terminate()
  }

  /**
   * Runs on "open", when `send` no longer queues, so the messages leave in the order in which they
   * came.
   */
  #sendQueue(): void {
    const queue = this.#queue
    this.#queue = []
    for (const message of queue) this.send(message)
  }

  #handleSocketMessage(text: string): void {
    if (this.#isSettled) return
    // Anything that arrives counts as a sign of life, even a message that turns out to be
    // malformed.
    this.heardAt = performance.now()
    const message = parse(text)
    if (!message) {
      this.settleWithFailure({ kind: "malformed_message", wendleWsCode: null })
      return
    }
    if (message.type === "ping") this.#hasReceivedServerPing = true
    // After the first ping, every readable message puts the timeout off, not just pings.
    if (this.#hasReceivedServerPing) this.#restartHeartbeat()
    if (message.type !== "ping") this.#callbacks.onMessage(message)
  }

  #restartHeartbeat(): void {
    clearTimeout(this.#heartbeat)
    this.#heartbeat = setTimeout(
      () => this.settleWithFailure({ kind: "heartbeat_timeout", wendleWsCode: null }),
      HEARTBEAT_TIMEOUT_MS
    )
  }
}

/**
 * Without a connection the message is lost, with a warning. Nothing is kept for the next socket.
 */
export function sendMessage(
  { current }: SocketHolder,
  message: LiveTranscriptionClientMessage
): void {
  if (current) current.send(message)
  else log.warn("Dropping meeting WS message: no active socket", { type: message.type })
}

/** Null for what is no message at all. */
function parse(text: string): LiveTranscriptionServiceMessage | UnknownMessage | null {
  let value: unknown
  try {
    value = JSON.parse(text)
  } catch {
    return null
  }
  // JSON that doesn't fit the schema is no failure. `{"type":"new"}` becomes an unknown message
  // named "new", and a bare number or text one with an empty name. Only text that isn't JSON gives
  // null, which ends the connection.
  const known = liveTranscriptionMessages.service.safeParse(value)
  if (known.success) return known.data
  return { type: "unknown", name: isRecord(value) ? String(value["type"]) : "" }
}
