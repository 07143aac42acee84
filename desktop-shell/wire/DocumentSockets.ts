import type { IncomingMessage } from "node:http"
import type { Duplex } from "node:stream"
import { maxMessageBytes } from "../in-page/messages.ts"
import { WebSocketConnection } from "../server/WebSocketConnection.ts"
import type { DocumentWire } from "./DocumentWire.ts"

/** How long one half waits for the other: a page that misses it is cut off, on a busy machine too. */
const introductionLimitMs = 60_000

interface Document {
  /** As the browser writes it in the header `Origin`. */
  readonly origin: string
  readonly wire: DocumentWire
}

/**
 * Brings together a document, which the protocol has vouched for, and the socket that it opened.
 * Both name the same random token, once; either can come first.
 */
export class DocumentSockets {
  #introductions = new Map<string, PromiseWithResolvers<Document | null>>()

  introduce(token: string, document: Document): void {
    this.#introduction(token).resolve(document)
  }

  async accept(request: IncomingMessage, socket: Duplex): Promise<void> {
    // The page may leave while we wait.
    socket.on("error", () => {})
    const token = request.url?.split("?")[1] ?? ""
    const document = await this.#introduction(token).promise
    const isFirst = this.#introductions.delete(token)
    if (!document || !isFirst || request.headers.origin !== document.origin) {
      socket.destroy()
      return
    }
    const { wire } = document
    const connection = new WebSocketConnection(request, socket, maxMessageBytes, {
      message: (data) => wire.receive(data),
      close: () => wire.close()
    })
    wire.connect(connection)
  }

  #introduction(token: string): PromiseWithResolvers<Document | null> {
    const known = this.#introductions.get(token)
    if (known) return known
    const introduction = Promise.withResolvers<Document | null>()
    this.#introductions.set(token, introduction)
    setTimeout(() => {
      introduction.resolve(null)
      this.#introductions.delete(token)
    }, introductionLimitMs).unref()
    return introduction
  }
}
