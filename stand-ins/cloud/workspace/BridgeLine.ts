import type { JSONRPCMessage, Transport } from "@modelcontextprotocol/client"
import type { WebSocket } from "ws"
import type { FrameFromComputer, FrameToComputer } from "#shared/service/local-bridge/frames.ts"
import type { BridgeTrouble } from "./BridgeTrouble.ts"

type Numbered = Extract<FrameToComputer, { readonly seq: number }>

export interface LineOptions {
  /** Tests may change it while the line is in use. */
  readonly readTrouble: () => BridgeTrouble
  readonly heartbeatMs: number
  /** The computer has gone, and the workspace wants nothing more of it. */
  readonly onDone: () => void
}

/** Computers try for two minutes. One that is not back by then has forgotten what it was asked. */
const LONGEST_ABSENCE_MS = 150_000

/**
 * The workspace's end of the way to a computer, as a transport of MCP. It outlives the computer's connections:
 * what a computer has not got is kept until it comes back and asks.
 */
export class BridgeLine implements Transport {
  onmessage?: Transport["onmessage"]
  onclose?: Transport["onclose"]
  readonly #options: LineOptions
  readonly #kept: Numbered[] = []
  #lastSeq = 0
  /** Of the computer's frames, all up to this one have arrived. */
  #lastReceivedSeq = 0
  readonly #early = new Map<number, JSONRPCMessage>()
  #computer: WebSocket | null = null
  /** Null until the workspace is there. */
  #chatId: string | null = null
  #isEnded = false
  readonly #arrived = Promise.withResolvers<void>()
  readonly #pulse: NodeJS.Timeout
  #absence: NodeJS.Timeout | undefined

  constructor(options: LineOptions) {
    this.#options = options
    this.#pulse = setInterval(() => this.#beat(), options.heartbeatMs).unref()
  }

  /** The workspace of a chat is there. */
  open(chatId: string): void {
    this.#chatId = chatId
  }

  /** A computer has connected, or has come back. */
  attach(computer: WebSocket): void {
    this.#computer?.terminate()
    clearTimeout(this.#absence)
    this.#computer = computer
    computer
      .on("message", (data) =>
        this.#receive(JSON.parse((data as Buffer).toString()) as FrameFromComputer)
      )
      .on("error", () => {})
      .on("close", (code) => {
        if (this.#computer !== computer) return
        this.#computer = null
        this.#absence = setTimeout(() => this.#giveUp(), LONGEST_ABSENCE_MS).unref()
        // A connection that broke may come back for the end that it has missed.
        if (this.#isEnded && code !== 1006) this.forget()
      })
    void this.#write({ kind: "ready" })
    this.#arrived.resolve()
  }

  /** Breaks the connection; the service closes it properly when it gives a code. */
  disconnect(code?: number): void {
    if (code === undefined) this.#computer?.terminate()
    else this.#computer?.close(code)
  }

  /** Waits for the computer. */
  start(): Promise<void> {
    return this.#arrived.promise
  }

  send(message: JSONRPCMessage): Promise<void> {
    this.#sendNumbered({ kind: "mcp", message: { ...message } })
    return Promise.resolve()
  }

  /** The workspace needs the computer no more. */
  close(): Promise<void> {
    if (!this.#isEnded) this.#sendNumbered({ kind: "end" })
    this.#isEnded = true
    this.onclose?.()
    return Promise.resolve()
  }

  forget(): void {
    clearInterval(this.#pulse)
    clearTimeout(this.#absence)
    this.#computer?.terminate()
    this.#options.onDone()
  }

  /** Whoever still waits for an answer hears that none comes. */
  #giveUp(): void {
    this.forget()
    this.onclose?.()
  }

  #sendNumbered(
    frame:
      | { readonly kind: "mcp"; readonly message: Readonly<Record<string, unknown>> }
      | { readonly kind: "end" }
  ): void {
    if (this.#chatId === null) throw new Error("No workspace has opened the line.")
    const numbered = { ...frame, seq: ++this.#lastSeq, chatId: this.#chatId }
    this.#kept.push(numbered)
    this.#pass(numbered)
  }

  #pass(frame: Numbered): void {
    const trouble = this.#options.readTrouble()
    trouble.pass(
      "toComputer",
      () => this.#write(frame),
      () => this.disconnect()
    )
  }

  #receive(frame: FrameFromComputer): void {
    const trouble = this.#options.readTrouble()
    if (frame.kind === "mcp") {
      trouble.pass(
        "toWorkspace",
        () => this.#accept(frame),
        () => this.disconnect()
      )
    } else if (!trouble.isSilent) this.#sendAgain(frame.lastSeq)
  }

  #sendAgain(lastSeq: number): void {
    const count = this.#kept.filter(({ seq }) => seq <= lastSeq).length
    this.#kept.splice(0, count)
    for (const frame of this.#kept) this.#pass(frame)
  }

  #accept({ seq, message }: Extract<FrameFromComputer, { readonly kind: "mcp" }>): void {
    if (seq <= this.#lastReceivedSeq) return
    this.#early.set(seq, message as unknown as JSONRPCMessage)
    for (;;) {
      const next = this.#early.get(this.#lastReceivedSeq + 1)
      if (!next) return
      this.#early.delete(++this.#lastReceivedSeq)
      this.onmessage?.(next)
    }
  }

  #beat(): void {
    if (this.#options.readTrouble().isSilent) return
    if (this.#chatId === null) void this.#write({ kind: "ping" })
    else void this.#write({ kind: "heartbeat", lastSeq: this.#lastReceivedSeq })
  }

  #write(frame: FrameToComputer): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<void>()
    if (this.#computer) this.#computer.send(JSON.stringify(frame), () => resolve())
    else resolve()
    return promise
  }
}
