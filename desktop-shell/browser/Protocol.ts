/*
 * Turns a pair of streams into calls that can be awaited and events that can be heard. A call gets
 * a number, waits in a map under it and goes out as one message. Bytes that come in are cut into
 * messages, and a message either settles the call with its number or is told to listeners.
 * Sessions share the pipe and the map of calls, and only the id in their messages sets them apart.
 * Once `end` has run, new calls are refused at once.
 */
import type { ProtocolMapping } from "devtools-protocol/types/protocol-mapping.d.ts"
import type { Readable, Writable } from "node:stream"

type Commands = ProtocolMapping.Commands
type ProtocolEvents = ProtocolMapping.Events
type Parameters<Name extends keyof Commands> = Commands[Name]["paramsType"]
/**
 * With `never` as its first parameter, listeners for different events all fit this type, so one
 * table can hold them. The typed `on` methods keep event and listener matched.
 */
type Listener = (params: never, sessionId: string | undefined) => void

class ProtocolError extends Error {
  override readonly name = "ProtocolError"
}

/** Speaks to one target and hears only that one. */
export interface ProtocolSession {
  readonly id: string
  send<Name extends keyof Commands>(
    method: Name,
    params?: Parameters<Name>[0]
  ): Promise<Commands[Name]["returnType"]>
  on<Name extends keyof ProtocolEvents>(
    event: Name,
    listener: (params: ProtocolEvents[Name][0]) => void
  ): () => void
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
  #listeners = new ListenerTable()
  #sessionListeners = new Map<string, ListenerTable>()
  /**
   * Pieces of a message whose zero byte has not come yet, in order of arrival.
   */
  #unfinished: Buffer[] = []
  #isOver = false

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
      if (this.#isOver) {
        reject(new ProtocolError(`${method}: the browser has ended`))
        return
      }
      const id = ++this.#lastId
      // Noted under its number before it is written, so that the answer finds it.
      this.#calls.set(id, { method, sessionId, resolve, reject })
      // JSON escapes a zero character inside a string, so the only zero byte is the one at the
      // end. Fields that are undefined are left out of the text.
      this.#output.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
    })
  }

  /** Hears the browser and every session. */
  on<Name extends keyof ProtocolEvents>(
    event: Name,
    listener: (params: ProtocolEvents[Name][0], sessionId: string | undefined) => void
  ): () => void {
    return this.#listeners.add(event, listener)
  }

  session(id: string): ProtocolSession {
    // Asking twice for the same id gives the same table, so the second session object does not cut
    // off listeners of the first.
    const listeners = this.#sessionListeners.get(id) ?? new ListenerTable()
    this.#sessionListeners.set(id, listeners)
    return {
      id,
      send: (method, params) => this.send(method, params, id),
      on: (event, listener) => listeners.add(event, listener)
    }
  }

  /** The process behind a session has gone: nobody will answer its open calls. */
  abandonCalls(sessionId: string): void {
    this.#abandon("the page's process has ended", (call) => call.sessionId === sessionId)
  }

  /** The target of a session has gone, and all its listeners are forgotten. */
  endSession(id: string): void {
    this.#sessionListeners.delete(id)
    this.abandonCalls(id)
  }

  end(): void {
    this.#isOver = true
    this.#abandon("the browser has ended", () => true)
  }

  #abandon(reason: string, isConcerned: (call: Call) => boolean): void {
    // A Map allows entries to be deleted while it is walked.
    for (const [id, call] of this.#calls) {
      if (!isConcerned(call)) continue
      this.#calls.delete(id)
      call.reject(new ProtocolError(`${call.method}: ${reason}`))
    }
  }

  #read(chunk: Buffer): void {
    let start = 0
    // A chunk can hold several messages or a part of one. With `{"id":1}`, a zero and `{"id"`, the
    // zero is at 8: bytes 0 to 7 are received, and the five from 9 on wait for the next chunk.
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
      this.#unfinished.push(chunk.subarray(start, end))
      // Joined as bytes before decoding, since a chunk can end in the middle of a character.
      const text = Buffer.concat(this.#unfinished).toString()
      this.#unfinished = []
      start = end + 1
      this.#receive(JSON.parse(text) as Incoming)
    }
    if (start < chunk.length) this.#unfinished.push(chunk.subarray(start))
  }

  #receive({ id, method = "", params, sessionId, result, error }: Incoming): void {
    // Messages without a number are events. Listeners of the session hear them before those of the
    // whole browser.
    if (id === undefined) {
      if (sessionId) this.#sessionListeners.get(sessionId)?.tell(method, params, sessionId)
      this.#listeners.tell(method, params, sessionId)
      return
    }
    const call = this.#calls.get(id)
    // The answer to a call that was abandoned comes too late and is dropped.
    if (!call) return
    this.#calls.delete(id)
    if (error) call.reject(new ProtocolError(`${call.method}: ${error.message}`))
    else call.resolve(result as never)
  }
}

class ListenerTable {
  #byEvent = new Map<string, Set<Listener>>()

  add(event: string, listener: Listener): () => void {
    // In a Set, a listener added twice for an event is told once, and either returned function
    // removes it.
    const listeners = this.#byEvent.get(event) ?? new Set()
    this.#byEvent.set(event, listeners.add(listener))
    return () => listeners.delete(listener)
  }

  tell(event: string, params: unknown, sessionId: string | undefined): void {
    for (const listener of this.#byEvent.get(event) ?? []) listener(params as never, sessionId)
  }
}
