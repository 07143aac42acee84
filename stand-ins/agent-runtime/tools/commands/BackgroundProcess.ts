import { randomUUID } from "node:crypto"
import { once } from "node:events"
import { LastBytes } from "./LastBytes.ts"
import { startCommand, type RunningCommand } from "./startCommand.ts"

export interface BackgroundProcessStatus {
  readonly status: "running" | "completed" | "failed" | "stopped"
  readonly exitCode?: number
}

export interface OutputRequest {
  /** Begins with the last bytes instead of those at `cursor`. */
  readonly fromEnd: boolean
  readonly cursor: number
  readonly maxBytes?: number | undefined
  /** For the first byte after `cursor`. */
  readonly waitMs: number
}

export interface OutputPage {
  readonly availability: "available"
  readonly processId: string
  readonly outputBase64: string
  readonly outputStartCursor: number
  readonly nextCursor: number
  /** All that the process has printed so far. */
  readonly bytesAvailable: number
  /** After the page, or before one that was read from the end. */
  readonly hasMore: boolean
  /** Output before this page was asked for and is no longer kept. */
  readonly truncatedBefore: boolean
  /** The process has ended: there is no more than `bytesAvailable`. */
  readonly isFinal: boolean
}

const keptBytes = 2 * 1024 * 1024
const defaultPageBytes = 64 * 1024

/** A command that goes on after its tool has returned. The last of its output is kept. */
export class BackgroundProcess {
  readonly processId = randomUUID()
  readonly command: string
  /** Milliseconds since the epoch. */
  readonly startedAt = Date.now()
  readonly ended: Promise<BackgroundProcessStatus>
  readonly #running: RunningCommand
  #status: BackgroundProcessStatus = { status: "running" }
  #isStopped = false
  readonly #output = new LastBytes(keptBytes)
  /** Whoever waits for news. */
  #news = Promise.withResolvers<void>()

  static async start(command: string, cwd: string): Promise<BackgroundProcess> {
    return new BackgroundProcess(command, await startCommand(command, cwd))
  }

  private constructor(command: string, running: RunningCommand) {
    this.command = command
    this.#running = running
    for (const stream of [running.stdout, running.stderr]) {
      stream.on("data", (bytes: Buffer) => {
        this.#output.write(bytes)
        this.#tell()
      })
    }
    this.ended = running.ended.then(({ exitCode }) => {
      const status = this.#isStopped ? "stopped" : exitCode === undefined ? "failed" : "completed"
      // A signal's end has no code, and neither has one that somebody asked for.
      this.#status = status === "completed" ? { status, exitCode: exitCode! } : { status }
      this.#tell()
      return this.#status
    })
  }

  status(): BackgroundProcessStatus {
    return this.#status
  }

  async readOutput(request: OutputRequest, signal?: AbortSignal): Promise<OutputPage> {
    const { fromEnd, maxBytes = defaultPageBytes, waitMs } = request
    const output = this.#output
    const asked = fromEnd ? Math.max(output.start, output.end - maxBytes) : request.cursor
    if (waitMs > 0) await this.#waitFor(asked, waitMs, signal)
    const from = Math.min(Math.max(asked, output.start), output.end)
    const to = Math.min(from + maxBytes, output.end)
    return {
      availability: "available",
      processId: this.processId,
      outputBase64: output.slice(from, to).toString("base64"),
      outputStartCursor: from,
      nextCursor: to,
      bytesAvailable: output.end,
      hasMore: fromEnd ? from > output.start : to < output.end,
      truncatedBefore: (fromEnd ? 0 : asked) < output.start,
      isFinal: this.#status.status !== "running"
    }
  }

  /** Ends it with all that it started; resolves once they are gone. */
  async stop(): Promise<void> {
    if (this.#status.status === "running") this.#isStopped = true
    await this.#running.stop()
    await this.ended
  }

  /** Until there is something after the cursor, the process has ended or the time is over. */
  async #waitFor(cursor: number, waitMs: number, signal?: AbortSignal): Promise<void> {
    const isOver = signal
      ? AbortSignal.any([signal, AbortSignal.timeout(waitMs)])
      : AbortSignal.timeout(waitMs)
    const over = once(isOver, "abort")
    while (this.#output.end <= cursor && this.#status.status === "running" && !isOver.aborted) {
      await Promise.race([this.#news.promise, over])
    }
  }

  #tell(): void {
    this.#news.resolve()
    this.#news = Promise.withResolvers()
  }
}
