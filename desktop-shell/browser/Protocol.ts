import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping.d.ts"
import type { Readable, Writable } from "node:stream"

type Commands = ProtocolMapping.Commands
type ProtocolEvents = ProtocolMapping.Events
type Parameters<Name extends keyof Commands> = Commands[Name]["paramsType"]
type Listener = (params: never, sessionId: string | undefined) => void

export class ProtocolError extends Error {
  override readonly name = "ProtocolError"
}

interface Call {
  readonly method: string
  readonly sessionId: string | undefined
  readonly resolve: (result: never) => void
  readonly reject: (error: ProtocolError) => void
}

interface Incoming {
  readonly id?: number
  readonly method?: string
  readonly params?: unknown
  readonly sessionId?: string
  readonly result?: unknown
  readonly error?: { readonly message: string }
}

/** The browser's protocol over its pipe: JSON texts that end with a zero byte. */
export class Protocol {
  #lastId = 0
  #output: Writable
  #calls = new Map<number, Call>()
  #listeners = new Map<string, Set<Listener>>()
  #unfinished: Buffer[] = []

  constructor(output: Writable, input: Readable) {
    this.#output = output
    // Both ends break when the browser ends; its exit is reported elsewhere.
    output.on("error", () => {})
    input.on("error", () => {})
    input.on("data", (chunk: Buffer) => this.#read(chunk))
  }

  /** Without a session the call goes to the browser itself. */
  send<Name extends keyof Commands>(
    method: Name,
    params?: Parameters<Name>[0],
    sessionId?: string
  ): Promise<Commands[Name]["returnType"]> {
    return new Promise((resolve, reject) => {
      const id = ++this.#lastId
      this.#calls.set(id, { method, sessionId, resolve, reject })
      this.#output.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
    })
  }

  on<Name extends keyof ProtocolEvents>(
    event: Name,
    listener: (params: ProtocolEvents[Name][0], sessionId: string | undefined) => void
  ): () => void {
    const listeners = this.#listeners.get(event) ?? new Set()
    this.#listeners.set(event, listeners)
    listeners.add(listener)
    return () => listeners.delete(listener)
  }

  /** Rejects the open calls of a target that has gone, or all when the browser has. */
  abandon(reason: string, sessionId?: string): void {
    for (const [id, call] of this.#calls) {
      if (sessionId !== undefined && call.sessionId !== sessionId) continue
      this.#calls.delete(id)
      call.reject(new ProtocolError(`${call.method}: ${reason}`))
    }
  }

  #read(chunk: Buffer): void {
    let start = 0
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
      this.#unfinished.push(chunk.subarray(start, end))
      const text = Buffer.concat(this.#unfinished).toString()
      this.#unfinished = []
      start = end + 1
      this.#receive(JSON.parse(text) as Incoming)
    }
    if (start < chunk.length) this.#unfinished.push(chunk.subarray(start))
  }

  #receive({ id, method, params, sessionId, result, error }: Incoming): void {
    if (id === undefined) {
      for (const listener of this.#listeners.get(method ?? "") ?? []) {
        listener(params as never, sessionId)
      }
      return
    }
    const call = this.#calls.get(id)
    if (!call) return
    this.#calls.delete(id)
    if (error) call.reject(new ProtocolError(`${call.method}: ${error.message}`))
    else call.resolve(result as never)
  }
}
