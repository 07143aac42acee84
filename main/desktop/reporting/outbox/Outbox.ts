import { mkdirSync, readdirSync, rmSync } from "node:fs"
import { readFile, rename, rm, writeFile } from "node:fs/promises"
import { join } from "node:path"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { ExternalMonitoringGate } from "../createExternalMonitoringGate.ts"
import { chooseNextStep } from "./chooseNextStep.ts"

export interface OutboxOptions {
  readonly folder: string
  /** Where envelopes are posted to. */
  readonly url: string
  readonly fetch: (url: string, init: RequestInit) => Promise<Response>
  readonly gate: Pick<ExternalMonitoringGate, "canSend" | "canStore">
}

/** What waits for an answer belongs to the account of now. What was allowed may leave later, too. */
type Shelf = "waiting" | "allowed"

interface Envelope {
  readonly name: string
  readonly bytes: number
  shelf: Shelf
}

const maxBytes = 5_000_000
const sendLimitMs = 10_000
const ending = ".envelope"
/** So that the start asks for no file's size. */
const sizeInName = /-(\d+)\.envelope$/

const logger = getLogger("reporting")

/**
 * Envelopes on their way to the reporter. Each lies on the disk until it has arrived, so that a crash and
 * a quit lose none and wait for none. The gate is asked for each one, before it is stored and before it leaves.
 */
export class Outbox {
  readonly #options: OutboxOptions
  readonly #ending = new AbortController()
  readonly #envelopes = new Set<Envelope>()
  /** Of all that lies here or is being written. */
  #bytes = 0
  #count = 0
  #failures = 0
  #isWanted = false
  #isSending = false
  #retry: NodeJS.Timeout | undefined
  /** Changes of the folder, one after the other. */
  #work: Promise<unknown> = Promise.resolve()

  constructor(options: OutboxOptions) {
    this.#options = options
    try {
      this.#open()
    } catch (error) {
      logger.warn("Reports can't be kept", { error })
    }
  }

  /** Takes one envelope. Nobody learns when there is no room for it. */
  add(content: Uint8Array): void {
    const { gate } = this.#options
    const bytes = content.byteLength
    if (!gate.canStore() || this.#ending.signal.aborted || this.#bytes + bytes > maxBytes) return
    const name = `${Date.now()}-${++this.#count}-${bytes}${ending}`
    const envelope: Envelope = { name, bytes, shelf: gate.canSend() ? "allowed" : "waiting" }
    this.#bytes += bytes
    this.#envelopes.add(envelope)
    this.#change(async () => {
      // Whoever was forgotten meanwhile leaves nothing behind.
      if (!this.#envelopes.has(envelope)) return
      const path = this.#pathOf(envelope)
      await writeFile(`${path}.new`, content, { mode: 0o600 })
      await rename(`${path}.new`, path)
    }, envelope)
    this.send()
  }

  /** The organization has said yes: what has waited for it may leave. */
  allow(): void {
    for (const envelope of this.#envelopes) {
      if (envelope.shelf === "allowed") continue
      this.#change(async () => {
        const path = this.#pathOf(envelope)
        envelope.shelf = "allowed"
        await rename(path, this.#pathOf(envelope))
      }, envelope)
    }
    this.send()
  }

  /** Another account comes: what still waits for an answer goes with the one before. */
  forgetWaiting(): void {
    for (const envelope of this.#envelopes) {
      if (envelope.shelf === "waiting") this.#remove(envelope)
    }
  }

  /** Nothing is sent or stored any more, and what was stored is to go. */
  close(): Promise<unknown> {
    this.#ending.abort()
    clearTimeout(this.#retry)
    return this.#work
  }

  /** Sends what may leave, unless that is under way. Never fails. */
  send(): void {
    this.#isWanted = true
    if (!this.#isSending && !this.#retry) void this.#sendWhileWanted()
  }

  /** What comes while the last one is on its way is not to wait for the next. */
  async #sendWhileWanted(): Promise<void> {
    this.#isSending = true
    while (this.#isWanted && !this.#retry) {
      this.#isWanted = false
      await this.#sendAll()
    }
    this.#isSending = false
  }

  #open(): void {
    for (const shelf of ["waiting", "allowed"] as const) {
      const folder = join(this.#options.folder, shelf)
      mkdirSync(folder, { recursive: true, mode: 0o700 })
      for (const name of readdirSync(folder)) {
        const size = sizeInName.exec(name)?.[1]
        // The rest is what a killed app was writing.
        if (!size) rmSync(join(folder, name), { recursive: true, force: true })
        else {
          this.#bytes += Number(size)
          this.#envelopes.add({ name, bytes: Number(size), shelf })
        }
      }
    }
  }

  async #sendAll(): Promise<void> {
    for (;;) {
      const { gate, url, fetch } = this.#options
      const [envelope] = this.#envelopes
      if (!envelope) return
      // It may still be on its way to the disk.
      await this.#work
      if (!gate.canSend() || this.#ending.signal.aborted) return
      if (!this.#envelopes.has(envelope)) continue
      const body = await readFile(this.#pathOf(envelope)).catch(() => null)
      if (!body) {
        this.#remove(envelope)
        continue
      }
      if (!gate.canSend()) return
      const signal = AbortSignal.any([this.#ending.signal, AbortSignal.timeout(sendLimitMs)])
      const answer = await fetch(url, { method: "POST", body, signal, credentials: "omit" }).catch(
        () => null
      )
      void answer?.body?.cancel().catch(() => {})
      const step = chooseNextStep(answer, this.#failures)
      if (step.isDone) {
        this.#failures = 0
        this.#remove(envelope)
      } else {
        this.#failures++
        this.#waitFor(step.pauseMs)
        return
      }
    }
  }

  #waitFor(pauseMs: number): void {
    if (this.#ending.signal.aborted) return
    this.#retry = setTimeout(() => {
      this.#retry = undefined
      this.send()
    }, pauseMs).unref()
  }

  #remove(envelope: Envelope): void {
    // It may have been forgotten while it was sent.
    if (!this.#envelopes.delete(envelope)) return
    this.#bytes -= envelope.bytes
    this.#change(() => rm(this.#pathOf(envelope), { force: true }))
  }

  #change(work: () => Promise<void>, envelope?: Envelope): void {
    this.#work = this.#work.then(work).catch(() => {
      // A full disk loses reports and nothing else.
      if (envelope && this.#envelopes.delete(envelope)) this.#bytes -= envelope.bytes
    })
  }

  #pathOf({ name, shelf }: Envelope): string {
    return join(this.#options.folder, shelf, name)
  }
}
