import type { JsonRpcMessage } from "./AppServerTransport.ts"

/** A runtime answers it, if only by saying that it does not know the method. */
const probe: JsonRpcMessage = { jsonrpc: "2.0", id: "probe", method: "ping", params: {} }

const PROBE_AFTER_TICKS = 2
const SILENT_AFTER_TICKS = 6

/**
 * Tells a runtime that works for long from one that hangs. While somebody waits for an answer and
 * nothing at all comes, it asks for a sign of life. It counts ticks and not the time, which goes on
 * while the machine sleeps.
 */
export class SilenceWatch {
  readonly #send: (message: JsonRpcMessage) => void
  readonly #onSilence: () => void
  readonly #tickMs: number
  /** Requests without an answer. */
  readonly #awaited = new Set<string>()
  #quietTicks = 0
  #timer: NodeJS.Timeout | undefined

  constructor(send: (message: JsonRpcMessage) => void, onSilence: () => void, tickMs: number) {
    this.#send = send
    this.#onSilence = onSilence
    this.#tickMs = tickMs
  }

  noteSent({ channelId, id, method }: JsonRpcMessage): void {
    if (id === undefined || method === undefined) return
    this.#awaited.add(keyOf(channelId, id))
    if (this.#timer) return
    this.#quietTicks = 0
    this.#timer = setInterval(() => this.#tick(), this.#tickMs).unref()
  }

  noteReceived({ channelId, id, method }: JsonRpcMessage): void {
    this.#quietTicks = 0
    if (id === undefined || method !== undefined) return
    this.#awaited.delete(keyOf(channelId, id))
    if (this.#awaited.size === 0) this.stop()
  }

  stop(): void {
    clearInterval(this.#timer)
    this.#timer = undefined
  }

  #tick(): void {
    this.#quietTicks += 1
    if (this.#quietTicks === PROBE_AFTER_TICKS) this.#send(probe)
    if (this.#quietTicks < SILENT_AFTER_TICKS) return
    this.stop()
    this.#onSilence()
  }
}

const keyOf = (channelId: string | undefined, id: string | number): string =>
  `${channelId ?? ""} ${id}`
