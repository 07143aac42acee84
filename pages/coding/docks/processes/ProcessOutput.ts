/*
 * Reads what a process has printed, follows what it prints next, and gives the page both as one
 * snapshot. A first query fills the buffer, and a subscription goes on from its end cursor. Pages
 * pass through one reducer and the state of the stream through another, and listeners hear of the
 * results at a limited pace. Following must begin before a retry has anything to start again.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { BackgroundProcessOutput } from "#shared/service/code/sideWork.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { CodeClient } from "../../../service/code-procedures/index.ts"
import {
  BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES,
  reduceBackgroundProcessOutput,
  type ProcessOutputState
} from "./reduceBackgroundProcessOutput.ts"
import {
  reduceOutputSubscription,
  type OutputStreamAction,
  type OutputStreamStatus
} from "./reduceOutputSubscription.ts"

interface ProcessAddress {
  readonly sessionId: string
  readonly processId: string
}

export interface ProcessOutputSnapshot {
  readonly output: ProcessOutputState
  readonly stream: OutputStreamStatus
}

/** A program may print without an end, and to show that more often would hold up the page. */
const SHORTEST_PAUSE_MS = 200

/** What one process has printed, as far as the page has it. Where it has stopped it goes on later. */
export class ProcessOutput {
  readonly #address: ProcessAddress
  readonly #listeners = new Listeners()
  #output: ProcessOutputState = { status: "loading" }
  #stream: OutputStreamStatus = "following"
  /**
   * Replaced only when one of its two parts has changed, so whoever compares snapshots by identity
   * sees no change where there is none.
   */
  #snapshot: ProcessOutputSnapshot = { output: this.#output, stream: this.#stream }
  #timer: ReturnType<typeof setTimeout> | undefined
  #ended = new AbortController()
  /**
   * Does nothing until `follow` has set it, so a retry before that changes only the status.
   */
  #begin = (): void => {}

  constructor(address: ProcessAddress) {
    this.#address = address
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getSnapshot = (): ProcessOutputSnapshot => this.#snapshot

  /** Gives the function that ends it. */
  follow({ sessions }: Pick<CodeClient, "sessions">): () => void {
    this.#begin = () => {
      this.#ended.abort()
      this.#ended = new AbortController()
      const { signal } = this.#ended
      this.#read(sessions, signal).catch((error: unknown) => {
        if (signal.aborted) return
        logFailure("The output of a process could not be read", { error })
        this.#hear({ type: "error" })
      })
    }
    this.#begin()
    // Looks the controller up when it is called, so it also ends a run that a retry has begun
    // since.
    return () => this.#ended.abort()
  }

  /** After an error, for whoever follows it. */
  retry(): void {
    this.#hear({ type: "retry" })
    this.#begin()
  }

  async #read(sessions: CodeClient["sessions"], signal: AbortSignal): Promise<void> {
    // What is held outlasts a run. A later run skips the query and subscribes from the end of the
    // held bytes.
    if (this.#output.status !== "available") {
      const latest = { ...this.#address, maxBytes: BACKGROUND_PROCESS_OUTPUT_BUFFER_BYTES }
      const page = await sessions.backgroundProcessOutput.query(latest, { signal })
      // The run may have ended while the query was under way, and its page must not replace what a
      // newer run holds.
      signal.throwIfAborted()
      this.#add("reset", page)
    }
    if (this.#output.status !== "available" || this.#stream === "complete") return
    const stream = sessions.followBackgroundProcessOutput.subscribe(
      { ...this.#address, cursor: this.#output.endCursor },
      {
        onStarted: () => this.#hear({ type: "started" }),
        onData: ({ data: page }) => this.#add("page", page),
        onError: () => this.#hear({ type: "error" }),
        // It tries again by itself.
        onConnectionStateChange: ({ state, error }) => {
          if (state === "connecting" && error) this.#hear({ type: "retry" })
        }
      }
    )
    signal.addEventListener("abort", () => stream.unsubscribe(), { once: true })
  }

  #add(type: "reset" | "page", page: BackgroundProcessOutput): void {
    this.#output = reduceBackgroundProcessOutput(this.#output, { type, page })
    this.#hear({ type, complete: isComplete(page) })
  }

  #hear(action: OutputStreamAction): void {
    this.#stream = reduceOutputSubscription(this.#stream, action)
    // While the timer runs, changes only gather in the fields. Pages at 0, 50 and 100 ms give two
    // tellings: the first at once, the other two together at 200 ms.
    if (this.#timer !== undefined) return
    this.#tell()
    this.#timer = setTimeout(() => {
      this.#timer = undefined
      this.#tell()
    }, SHORTEST_PAUSE_MS)
  }

  #tell(): void {
    const { output, stream } = this.#snapshot
    if (output === this.#output && stream === this.#stream) return
    this.#snapshot = { output: this.#output, stream: this.#stream }
    this.#listeners.tell()
  }
}

/**
 * A final page can still stop short of the end: with `nextCursor` 50 of 80 bytes there is more to
 * fetch, and at 80 the output is complete.
 */
const isComplete = (page: BackgroundProcessOutput): boolean =>
  page.availability === "unavailable" || (page.isFinal && page.nextCursor >= page.bytesAvailable)
