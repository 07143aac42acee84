import { pack, unpack, type Packed } from "../in-page/codec.ts"
import type { MessageToDocument, MessageToMain } from "../in-page/messages.ts"
import type { ViewPicture } from "../in-page/views/messages.ts"
import type { ChannelEvent } from "../interface/App.ts"
import type { Port } from "../interface/Port.ts"
import type { ChannelTable } from "./ChannelTable.ts"

/** Carries packed messages to one document. */
export interface WireSocket {
  send(message: Packed): void
  end(): void
}

/** The bridge of one document, seen from the main process: plain channels and the document's ports. */
export class DocumentWire {
  #channels: ChannelTable
  #describeSender: () => ChannelEvent
  #onFailure: (error: unknown) => void
  #socket: WireSocket | null = null
  /** What was sent before the socket came; null once the document has gone. */
  #unsent: Packed[] | null = []
  #ports = new Map<number, Port>()
  #lastPort = 0

  /** `onFailure` hears what a listener in the main process threw at a message. */
  constructor(
    channels: ChannelTable,
    describeSender: () => ChannelEvent,
    onFailure: (error: unknown) => void
  ) {
    this.#channels = channels
    this.#describeSender = describeSender
    this.#onFailure = onFailure
  }

  connect(socket: WireSocket): void {
    if (!this.#unsent) {
      socket.end()
      return
    }
    this.#socket = socket
    for (const message of this.#unsent.splice(0)) socket.send(message)
  }

  /** The ports are the document's from now on. */
  post(channel: string, data: unknown, ports: readonly Port[]): void {
    if (!this.#socket && !this.#unsent) {
      for (const port of ports) port.close()
      return
    }
    const numbers = ports.map((port) => this.#adopt(port))
    this.#send(["event", channel, data, numbers])
    // Only now, since what waits in them comes after the ports themselves.
    for (const port of ports) port.start()
  }

  /** Only the shell's own script in the document gets it. */
  sendPicture(picture: ViewPicture): void {
    this.#send(["picture", picture])
  }

  /** What was packed for several documents. */
  sendPacked(message: Packed): void {
    if (this.#socket) this.#socket.send(message)
    else this.#unsent?.push(message)
  }

  /** Whatever a message holds, only the document that sent it can suffer. */
  receive(packed: Packed): void {
    const message = readMessage(packed)
    if (!message) {
      this.#socket?.end()
      return
    }
    try {
      this.#handle(message)
    } catch (error) {
      this.#onFailure(error)
    }
  }

  /** The document has gone, or its socket has. */
  close(): void {
    const socket = this.#socket
    this.#socket = null
    this.#unsent = null
    socket?.end()
    for (const port of this.#ports.values()) port.close()
    this.#ports.clear()
  }

  #handle(message: MessageToMain): void {
    switch (message[0]) {
      case "send":
        this.#channels.send(message[1], this.#describeSender(), message[2])
        break
      case "invoke":
        void this.#answer(message[1], message[2], message[3])
        break
      case "post":
        this.#ports.get(message[1])?.postMessage(message[2])
        break
      default:
        this.#ports.get(message[1])?.close()
        this.#ports.delete(message[1])
    }
  }

  async #answer(call: number, channel: string, args: readonly unknown[]): Promise<void> {
    try {
      const value = await this.#channels.invoke(channel, this.#describeSender(), args)
      this.#send(["answer", call, value])
    } catch (error) {
      this.#send(["failure", call, error instanceof Error ? error.message : String(error)])
    }
  }

  #adopt(port: Port): number {
    const number = ++this.#lastPort
    this.#ports.set(number, port)
    port.on("message", ({ data }) => this.#send(["post", number, data]))
    port.on("close", () => {
      if (this.#ports.delete(number)) this.#send(["close", number])
    })
    return number
  }

  #send(message: MessageToDocument): void {
    if (this.#socket || this.#unsent) this.sendPacked(pack(message))
  }
}

/** Null for what our bridge would not send. */
function readMessage(packed: Packed): MessageToMain | null {
  try {
    const message = unpack(packed) as MessageToMain
    const [type, first, second] = message
    const isWhole =
      (type === "send" && typeof first === "string" && Array.isArray(second)) ||
      (type === "invoke" && typeof first === "number" && Array.isArray(message[3])) ||
      ((type === "post" || type === "close") && typeof first === "number")
    return isWhole ? message : null
  } catch {
    return null
  }
}
