import type { Rpc, RpcMessage } from "effect/rpc"
import type { CommandResult, RpcPort, UndeliveredMessage } from "#shared/desktop/rpc/index.ts"
import { procedureCodec, type EncodedExit, type ProcedureCodec } from "./procedureCodec.ts"

/** What the sender of a request hears. After an end or a break nothing more comes. */
export interface Reply {
  /** One value of a subscription. */
  readonly onValue: (value: unknown) => void
  readonly onEnd: (result: CommandResult<unknown, unknown>) => void
  /** `ConnectionLost`, or what else kept the answer away. */
  readonly onBreak: (error: unknown) => void
}

export class ConnectionLost extends Error {
  override readonly name = "ConnectionLost"

  constructor() {
    super("Main cannot be reached")
  }
}

interface Request {
  readonly codec: ProcedureCodec
  readonly reply: Reply
}

type Message = RpcMessage.FromServerEncoded | UndeliveredMessage

/** How long a port without requests stays open. */
const IDLE_MS = 5000

/** Requests over one port, in the messages of the effect runtime's RPC layer. */
export class PortConnection {
  readonly #send: (message: RpcMessage.FromClientEncoded) => void
  readonly #closePort: () => void
  readonly #closeWhenIdle: boolean
  readonly #onClose: () => void
  readonly #requests = new Map<number, Request>()
  #lastId = 0
  #idleTimer: ReturnType<typeof setTimeout> | undefined

  /** `onClose` is told whichever side closed the port. */
  constructor(port: RpcPort, closeWhenIdle: boolean, onClose: () => void) {
    this.#send = port.postMessage
    this.#closePort = port.close
    this.#closeWhenIdle = closeWhenIdle
    this.#onClose = onClose
    port.onMessage((message) => this.#receive(message as Message))
    port.onClose(() => this.#end())
  }

  /** Gives the function that calls the request off. */
  request(procedure: Rpc.AnyWithProps, payload: unknown, reply: Reply): () => void {
    const { _tag: tag } = procedure
    const id = ++this.#lastId
    try {
      const codec = procedureCodec(procedure)
      const encoded = codec.encodePayload(payload)
      this.#requests.set(id, { codec, reply })
      clearTimeout(this.#idleTimer)
      this.#send({ _tag: "Request", id, tag, payload: encoded, headers: [] })
    } catch (error) {
      this.#take(id)
      reply.onBreak(error)
    }
    return () => this.#callOff(id)
  }

  #receive(message: Message): void {
    if ("values" in message) this.#hearValues(Number(message.requestId), message.values)
    else if ("exit" in message) this.#hearExit(Number(message.requestId), message.exit)
    else if ("undelivered" in message) this.#hearUndelivered(message)
    // Main could not tell which request it was troubled by, so any of them may wait for ever.
    else this.#close()
  }

  #hearValues(id: number, encoded: readonly unknown[]): void {
    const request = this.#requests.get(id)
    if (!request) return
    const { codec, reply } = request
    try {
      for (const value of encoded) reply.onValue(codec.decodeValue(value))
      // Main sends more only now, so it never floods a busy page.
      this.#send({ _tag: "Ack", requestId: id })
    } catch (error) {
      this.#callOff(id)
      reply.onBreak(error)
    }
  }

  #hearExit(id: number, exit: EncodedExit): void {
    const request = this.#take(id)
    if (!request) return
    const { codec, reply } = request
    try {
      reply.onEnd(codec.decodeExit(exit))
    } catch (error) {
      reply.onBreak(error)
    }
  }

  #hearUndelivered({ undelivered, reason }: UndeliveredMessage): void {
    const { id } = undelivered as RpcMessage.RequestEncoded
    this.#take(Number(id))?.reply.onBreak(new Error(`Main did not get the request: ${reason}`))
  }

  #callOff(id: number): void {
    if (this.#take(id)) this.#send({ _tag: "Interrupt", requestId: id })
  }

  #take(id: number): Request | undefined {
    const request = this.#requests.get(id)
    this.#requests.delete(id)
    if (this.#closeWhenIdle && this.#requests.size === 0) {
      clearTimeout(this.#idleTimer)
      this.#idleTimer = setTimeout(() => this.#close(), IDLE_MS)
    }
    return request
  }

  #close(): void {
    this.#closePort()
    this.#end()
  }

  #end(): void {
    clearTimeout(this.#idleTimer)
    this.#onClose()
    const requests = [...this.#requests.values()]
    this.#requests.clear()
    for (const { reply } of requests) reply.onBreak(new ConnectionLost())
  }
}
