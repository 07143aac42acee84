import { pack, unpack, type Packed } from "./codec.ts"
import {
  handOverEvent,
  maxMessageBytes,
  socketPath,
  type MessageToDocument,
  type MessageToMain,
  type MessageToPage,
  type UndeliveredMessage
} from "./messages.ts"
import type { ViewPicture } from "./views/messages.ts"

/**
 * Joins the page's world to the main process: a private port on this side, a socket on the other.
 * `introduce` tells the main process, on a way that the page cannot use, whose socket it is.
 */
export function connectBridge(
  introduce: (token: string) => void,
  showPicture: (picture: ViewPicture) => void
): void {
  const token = crypto.randomUUID()
  // Opened this early, it is subject to no policy that the document itself brings.
  const socket = new WebSocket(`wss://${location.host}${socketPath}?${token}`)
  socket.binaryType = "arraybuffer"
  introduce(token)

  const { port1: bridge, port2: bridgeEnd } = new MessageChannel()
  const ports = new Map<number, MessagePort>()
  const unsent: Packed[] = []

  socket.addEventListener("open", () => {
    for (const packed of unsent.splice(0)) socket.send(packed)
  })
  socket.addEventListener("message", ({ data }: MessageEvent<string | ArrayBuffer>) => {
    const packed = typeof data === "string" ? data : new Uint8Array(data)
    receive(unpack(packed) as MessageToDocument)
  })
  socket.addEventListener("close", () => {
    for (const port of ports.values()) port.close()
  })
  bridge.addEventListener("message", ({ data }: MessageEvent<MessageToMain>) => {
    try {
      send(data)
    } catch (error) {
      if (data[0] !== "invoke") throw error
      answer(["failure", data[1], String(error)])
    }
  })
  bridge.start()
  // At once, so that the bridge script runs before the page's first script.
  document.dispatchEvent(new MessageEvent(handOverEvent, { ports: [bridgeEnd] }))

  function send(message: MessageToMain): void {
    const packed = pack(message)
    // A character takes up to three bytes.
    const maxLength = typeof packed === "string" ? maxMessageBytes / 3 : maxMessageBytes
    if (packed.length > maxLength) throw new RangeError("The message is too long")
    if (socket.readyState === WebSocket.CONNECTING) unsent.push(packed)
    else socket.send(packed)
  }

  function answer(message: MessageToPage, received: MessagePort[] = []): void {
    bridge.postMessage(message, received)
  }

  function receive(message: MessageToDocument): void {
    switch (message[0]) {
      case "post":
        ports.get(message[1])?.postMessage(message[2])
        break
      case "close":
        ports.get(message[1])?.close()
        ports.delete(message[1])
        break
      case "event":
        answer(message, message[3].map(openPort))
        break
      case "picture":
        showPicture(message[1])
        break
      default:
        answer(message)
    }
  }

  function openPort(number: number): MessagePort {
    const { port1, port2 } = new MessageChannel()
    ports.set(number, port1)
    port1.addEventListener("message", ({ data }) => {
      try {
        send(["post", number, data])
      } catch (error) {
        const message: UndeliveredMessage = { undelivered: data, reason: String(error) }
        port1.postMessage(message)
      }
    })
    port1.addEventListener("close", () => {
      if (ports.delete(number)) send(["close", number])
    })
    port1.start()
    return port2
  }
}
