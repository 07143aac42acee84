import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { ThreadPatchBatch, ThreadReplay } from "#shared/service/bots/threads.ts"
import { browserWakeSignal } from "../../../base/wake/index.ts"
import {
  errorCodeOf,
  followAgainDelayMs,
  refusalOf,
  type BotRefusal,
  type DadiVudClient
} from "../../procedures/index.ts"
import type { BotThreadStream } from "./BotThreadStream.ts"
import { foldThreadBatch, isReplay, readReplay } from "./foldThread.ts"
import { missedRequest, NOTHING_KNOWN, withReplay, type KnownThread } from "./KnownThread.ts"

export interface FollowedThread extends KnownThread {
  /** There is nothing to follow for this user. */
  readonly refusal: BotRefusal | null
}

/** A stream that ends sooner has not done its work. */
const SHORT_STREAM_MS = 5000
/** So long what is new waits for what was missed before it. */
const MISSED_WITHIN_MS = 5000

type Client = Pick<DadiVudClient, "stream" | "sessions">
type Batch = ThreadReplay | ThreadPatchBatch

/** Keeps up with what happens in one thread, and comes back after each cut. */
export class ThreadFollower {
  readonly #place: { readonly botId: string; readonly threadId: string }
  readonly #client: Client
  readonly #listeners = new Listeners()
  #now: FollowedThread = { ...NOTHING_KNOWN, refusal: null }
  /** What has come while something that was missed is being read. */
  #waiting: Batch[] | null = null
  #failuresInARow = 0
  #stop: () => void = () => {}

  constructor(place: { readonly botId: string; readonly threadId: string }, client: Client) {
    this.#place = place
    this.#client = client
  }

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): FollowedThread => this.#now

  /** Gives the function that ends it. */
  readonly follow = (): (() => void) => {
    const stopWaking = browserWakeSignal(() => {
      this.#failuresInARow = 0
      this.#open()
    })
    this.#open()
    return () => {
      stopWaking()
      this.#stop()
    }
  }

  /** Folds in what was read besides the stream. */
  readonly change = (change: (known: KnownThread) => KnownThread): void => {
    const known = change(this.#now)
    if (known.stream === this.#now.stream && known.earlier === this.#now.earlier) return
    this.#now = { ...this.#now, ...known }
    this.#listeners.tell()
  }

  #open(): void {
    this.#stop()
    this.#waiting = null
    const beganAt = Date.now()
    let isOver = false
    const end = (error: unknown): void => {
      if (isOver) return
      if (Date.now() - beganAt >= SHORT_STREAM_MS) this.#failuresInARow = 0
      this.#comeBack(error)
    }
    const stream = this.#client.stream.thread.subscribe(this.#place, {
      onData: ({ data }) => {
        if (!isOver) this.#take(data)
      },
      onConnectionStateChange({ state, error }) {
        // By itself it would come back every few seconds, for ever.
        if (state === "connecting" && error) end(error)
      },
      onError: end,
      onComplete: () => end(null)
    })
    this.#stop = () => {
      isOver = true
      stream.unsubscribe()
    }
  }

  #take(batch: Batch): void {
    // Whoever has signed in again, or was let in, reads on.
    if (this.#now.refusal) this.#now = { ...this.#now, refusal: null }
    if (this.#waiting) {
      this.#waiting.push(batch)
      return
    }
    try {
      if (isReplay(batch)) this.#takeReplay(readReplay(batch))
      else {
        this.change((known) => ({ ...known, stream: foldThreadBatch(known.stream, batch) }))
      }
      this.#failuresInARow = 0
    } catch {
      // Page and service no longer mean the same messages. The newest come again.
      this.#comeBack(null)
    }
  }

  #takeReplay(fresh: BotThreadStream): void {
    const request = missedRequest(this.#now, fresh)
    if (request) void this.#readMissed(request, fresh)
    else this.change((known) => withReplay(known, fresh, null))
  }

  /** Somebody may have slept while more was said than a replay holds, or while the thread moved on. */
  async #readMissed(
    request: NonNullable<ReturnType<typeof missedRequest>>,
    fresh: BotThreadStream
  ): Promise<void> {
    const waiting: Batch[] = []
    this.#waiting = waiting
    const page = await this.#client.sessions.olderMessages
      .query({ ...this.#place, ...request }, { signal: AbortSignal.timeout(MISSED_WITHIN_MS) })
      .catch(() => null)
    // After a cut all of it comes again.
    if (this.#waiting !== waiting) return
    this.#waiting = null
    this.change((known) => withReplay(known, fresh, page))
    const subscription = this.#stop
    for (const batch of waiting) if (this.#stop === subscription) this.#take(batch)
  }

  #comeBack(error: unknown): void {
    this.#stop()
    this.#waiting = null
    const refusal = error === null ? null : refusalOf(errorCodeOf(error))
    if (refusal) {
      this.#now = { ...this.#now, refusal }
      this.#listeners.tell()
      return
    }
    const timer = setTimeout(() => this.#open(), followAgainDelayMs(++this.#failuresInARow))
    this.#stop = () => clearTimeout(timer)
  }
}
