import type { JSONRPCMessage, Transport } from "@modelcontextprotocol/client"

/** No app that somebody uses says more in a second, not even while a slider is dragged. */
const MAX_MESSAGES_PER_SECOND = 500

export interface FrameTransportOptions {
  readonly frame: HTMLIFrameElement
  /** Of the page in the frame. Nobody else is heard, and nobody else gets anything. */
  readonly origin: string
  /** The app says more than the page can take. */
  readonly onFlood: () => void
}

/** Carries the protocol's messages between the page and an app's frame. */
export class FrameTransport implements Transport {
  onmessage?: (message: JSONRPCMessage) => void
  onclose?: () => void
  readonly #options: FrameTransportOptions
  readonly #closed = new AbortController()
  #second = 0
  #count = 0

  constructor(options: FrameTransportOptions) {
    this.#options = options
  }

  async start(): Promise<void> {
    addEventListener("message", this.#hear, { signal: this.#closed.signal })
  }

  async send(message: JSONRPCMessage): Promise<void> {
    this.#options.frame.contentWindow?.postMessage(message, this.#options.origin)
  }

  async close(): Promise<void> {
    if (this.#closed.signal.aborted) return
    this.#closed.abort()
    this.onclose?.()
  }

  readonly #hear = ({ source, origin, data, timeStamp }: MessageEvent): void => {
    const { contentWindow } = this.#options.frame
    // Whatever the app has opened can speak to the page too: that counts, but nobody listens.
    if (!isFromBelow(source, contentWindow)) return
    const second = Math.floor(timeStamp / 1000)
    this.#count = second === this.#second ? this.#count + 1 : 1
    this.#second = second
    if (this.#count > MAX_MESSAGES_PER_SECOND) {
      this.#options.onFlood()
    } else if (source === contentWindow && origin === this.#options.origin && isMessage(data)) {
      this.onmessage?.(data)
    }
  }
}

/** Of a frame that has gone nobody can tell where it was: an app that makes many must not get away with it. */
function isFromBelow(source: MessageEventSource | null, app: Window | null): boolean {
  if (source === null) return true
  if (!("parent" in source)) return false
  let place: Window | null = source
  while (place && place !== app && place !== place.parent) place = place.parent
  return place === null || place === app
}

const isMessage = (data: unknown): data is JSONRPCMessage =>
  typeof data === "object" && data !== null && Reflect.get(data, "jsonrpc") === "2.0"
