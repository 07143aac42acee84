import type { JSONRPCMessage, Transport } from "@modelcontextprotocol/client"
import { listenToFrame } from "../../base/framed-pages/index.ts"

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
  #stopListening: (() => void) | undefined
  #isClosed = false

  constructor(options: FrameTransportOptions) {
    this.#options = options
  }

  async start(): Promise<void> {
    if (this.#isClosed) return
    this.#stopListening = listenToFrame({
      ...this.#options,
      onMessage: (data) => {
        if (isMessage(data)) this.onmessage?.(data)
      }
    })
  }

  async send(message: JSONRPCMessage): Promise<void> {
    this.#options.frame.contentWindow?.postMessage(message, this.#options.origin)
  }

  async close(): Promise<void> {
    if (this.#isClosed) return
    this.#isClosed = true
    this.#stopListening?.()
    this.onclose?.()
  }
}

const isMessage = (data: unknown): data is JSONRPCMessage =>
  typeof data === "object" && data !== null && Reflect.get(data, "jsonrpc") === "2.0"
