/*
 * Speaks the server's side of the WebSocket protocol on a socket that an HTTP upgrade has handed
 * over. Incoming bytes collect in `#read` until a frame is whole; it is then unmasked and either
 * answered as a control frame or joined with its fragments into a message for the handlers.
 * Outgoing frames wait in `#unsent`, which empties only as fast as the socket takes it.
 */
import { createHash } from "node:crypto"
import type { IncomingMessage } from "node:http"
import { Socket } from "node:net"
import type { Duplex } from "node:stream"

/**
 * The protocol fixes this value. With any other, the browser refuses the handshake.
 */
const protocolId = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"
const continuation = 0
const text = 1
const binary = 2
const close = 8
const ping = 9
const pong = 10

/** Encrypting more at once would hold up the process, above all when many windows get a large message. */
const pieceLength = 64 * 1024

export interface WebSocketHandlers {
  message(data: string | Uint8Array<ArrayBuffer>): void
  /** Told once, however the connection ended. */
  close(): void
}

interface Frame {
  readonly opcode: number
  readonly isLast: boolean
  readonly mask: Uint8Array
  readonly payload: Uint8Array<ArrayBuffer>
  /**
   * Bytes of `payload` filled so far; the frame is whole when this reaches the payload's length.
   */
  received: number
}

/** The server's end of a WebSocket. What breaks the protocol ends the connection. */
export class WebSocketConnection {
  #socket: Duplex
  #handlers: WebSocketHandlers
  #maxLength: number
  /** Bytes before a whole frame header. */
  #rest: Buffer = Buffer.alloc(0)
  /**
   * Null while the next bytes belong to a header.
   */
  #frame: Frame | null = null
  /** Earlier frames of a message that comes in several. */
  #fragments: Frame[] = []
  #unsent: Uint8Array[] = []
  /** The socket has enough for now. */
  #isFull = false

  /** Accepts the browser's request. Messages longer than `maxLength` bytes end the connection. */
  constructor(
    request: IncomingMessage,
    socket: Duplex,
    maxLength: number,
    handlers: WebSocketHandlers
  ) {
    this.#socket = socket
    this.#handlers = handlers
    this.#maxLength = maxLength
    // Small messages must not wait for each other's receipt.
    if (socket instanceof Socket) socket.setNoDelay(true)
    const key = request.headers["sec-websocket-key"] ?? ""
    const accept = createHash("sha1").update(`${key}${protocolId}`).digest("base64")
    // Goes straight to the socket, before any frame can be queued.
    socket.write(
      "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n" +
        `Sec-WebSocket-Accept: ${accept}\r\n\r\n`
    )
    socket.on("data", (chunk: Buffer) => this.#read(chunk))
    // Without a listener an error would be thrown and end the process. The close that follows
    // tells the handlers.
    socket.on("error", () => {})
    socket.on("end", () => socket.end())
    socket.on("close", () => handlers.close())
  }

  send(data: string | Uint8Array): void {
    if (typeof data === "string") this.#sendFrame(text, Buffer.from(data))
    else this.#sendFrame(binary, data)
  }

  /**
   * Drops the connection at once, without a close frame; what is still queued is lost.
   */
  end(): void {
    this.#socket.destroy()
  }

  #sendFrame(opcode: number, payload: Uint8Array): void {
    if (this.#socket.destroyed) return
    const header = frameHeader(opcode, payload.length)
    if (payload.length <= pieceLength) this.#unsent.push(Buffer.concat([header, payload]))
    else {
      this.#unsent.push(header)
      // A payload of 150,000 bytes becomes pieces of 65,536, 65,536 and 18,928. They are views,
      // not copies, so the caller must leave the data unchanged until it is sent.
      for (let start = 0; start < payload.length; start += pieceLength) {
        this.#unsent.push(payload.subarray(start, start + pieceLength))
      }
    }
    // While the socket is full, a `drain` listener is already waiting and will take the new pieces
    // in their order.
    if (!this.#isFull) this.#sendPieces()
  }

  #sendPieces(): void {
    this.#isFull = false
    while (!this.#isFull) {
      const piece = this.#unsent.shift()
      if (!piece || this.#socket.writableEnded) return
      // False means that the piece was taken but no more should follow yet.
      this.#isFull = !this.#socket.write(piece)
    }
    this.#socket.once("drain", () => this.#sendPieces())
  }

  /**
   * Chunks end anywhere: inside a header, inside a payload or after several frames. `#rest` and
   * `#frame` carry the state to the next call.
   */
  #read(chunk: Buffer): void {
    let bytes = this.#rest.length > 0 ? Buffer.concat([this.#rest, chunk]) : chunk
    this.#rest = Buffer.alloc(0)
    // A broken rule or a handler can end the connection in the middle of a chunk; the remaining
    // bytes are then ignored.
    while (!this.#socket.destroyed) {
      if (!this.#frame) {
        const headerLength = lengthOfHeader(bytes)
        // Also the usual way out, when all bytes are used up and none are left for a header.
        if (bytes.length < headerLength) {
          this.#rest = bytes
          return
        }
        this.#frame = this.#readHeader(bytes.subarray(0, headerLength))
        if (!this.#frame) {
          this.end()
          return
        }
        bytes = bytes.subarray(headerLength)
      }
      const frame = this.#frame
      const piece = bytes.subarray(0, frame.payload.length - frame.received)
      frame.payload.set(piece, frame.received)
      frame.received += piece.length
      bytes = bytes.subarray(piece.length)
      // An empty payload is whole at once and passes.
      if (frame.received < frame.payload.length) return
      this.#frame = null
      unmask(frame)
      this.#receive(frame)
    }
  }

  #readHeader(header: Buffer): Frame | null {
    const [first = 0, second = 0] = header
    const shortLength = second & 0x7f
    const length =
      shortLength < 126
        ? shortLength
        : shortLength === 126
          ? header.readUInt16BE(2)
          : Number(header.readBigUInt64BE(2))
    // Checked before the payload is allocated, so an excessive length reserves no memory. With a
    // limit of 1000, fragments of 600 and 300 leave room for 100.
    const earlier = this.#fragments.reduce((sum, { payload }) => sum + payload.length, 0)
    const isMasked = (second & 0x80) !== 0
    if (!isMasked || earlier + length > this.#maxLength) return null
    // The mask is the header's last four bytes, copied so that it starts its own buffer, as
    // `unmask` requires.
    return {
      opcode: first & 0x0f,
      isLast: (first & 0x80) !== 0,
      mask: Uint8Array.from(header.subarray(-4)),
      payload: new Uint8Array(length),
      received: 0
    }
  }

  /**
   * Control frames may come between the fragments of a message, so they leave `#fragments` alone.
   */
  #receive(frame: Frame): void {
    if (frame.opcode === ping) this.#sendFrame(pong, frame.payload)
    else if (frame.opcode === close) {
      this.#sendFrame(close, frame.payload)
      this.#socket.end()
    } else if (frame.opcode !== pong) this.#receivePart(frame)
  }

  #receivePart(frame: Frame): void {
    const isNext = this.#fragments.length > 0
    // A message starts with a text or binary frame and goes on with continuations only: "Hel" as
    // text, then "lo" as the last continuation, gives "Hello".
    if ((frame.opcode === continuation) !== isNext) {
      this.end()
      return
    }
    this.#fragments.push(frame)
    if (!frame.isLast) return
    const fragments = this.#fragments.splice(0)
    // `Buffer.concat` may use part of a larger shared buffer. The copy has one of its own, which
    // reading `payload.buffer` below depends on.
    const payload =
      fragments.length === 1
        ? frame.payload
        : new Uint8Array(Buffer.concat(fragments.map(({ payload }) => payload)))
    // Continuations do not repeat the type, so the first frame decides.
    const isText = fragments[0]?.opcode === text
    this.#handlers.message(isText ? Buffer.from(payload.buffer).toString() : payload)
  }
}

function lengthOfHeader(bytes: Buffer): number {
  // Two bytes, an extended length of 0, 2 or 8, and four of mask. With fewer than two bytes
  // present this gives 6, which makes the caller wait.
  const shortLength = (bytes[1] ?? 0) & 0x7f
  return shortLength < 126 ? 6 : shortLength === 126 ? 8 : 14
}

function frameHeader(opcode: number, length: number): Buffer {
  // The high bit marks a last frame: messages go out unfragmented, and unmasked as the protocol
  // wants from a server.
  const first = 0x80 | opcode
  if (length < 126) return Buffer.from([first, length])
  // A length of 300 is written as 126, 1, 44.
  if (length < 0x10000) return Buffer.from([first, 126, length >> 8, length & 0xff])
  const header = Buffer.from([first, 127, 0, 0, 0, 0, 0, 0, 0, 0])
  header.writeBigUInt64BE(BigInt(length), 2)
  return header
}

/** Four bytes at a time where that pays: uploads of many MB pass here. */
function unmask({ payload, mask }: Frame): void {
  const wholeWords = payload.length >> 2
  const words = new Uint32Array(payload.buffer, 0, wholeWords)
  // Payload and mask are read in the same byte order, so the result does not depend on the
  // machine's.
  const wordMask = new Uint32Array(mask.buffer)[0] ?? 0
  for (let i = 0; i < wholeWords; i++) words[i] = (words[i] as number) ^ wordMask
  // Of 10 bytes, two words cover 8; bytes 8 and 9 take mask bytes 0 and 1.
  for (let i = wholeWords * 4; i < payload.length; i++) {
    payload[i] = (payload[i] as number) ^ (mask[i & 3] as number)
  }
}
