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
import { emptyStream, type BotThreadStream } from "./BotThreadStream.ts"
import { foldThreadBatch } from "./foldThread.ts"

export interface FollowedThread {
  readonly stream: BotThreadStream
  /** There is nothing to follow for this user. */
  readonly refusal: BotRefusal | null
}

/** A stream that ends sooner has not done its work. */
const SHORT_STREAM_MS = 5000

/** Keeps up with what happens in one thread, and comes back after each cut. */
export class ThreadFollower {
  readonly #place: { readonly botId: string; readonly threadId: string }
  readonly #client: Pick<DadiVudClient, "stream">
  readonly #listeners = new Listeners()
  #now: FollowedThread = { stream: emptyStream, refusal: null }
  #failuresInARow = 0
  #stop: () => void = () => {}

  constructor(
    place: { readonly botId: string; readonly threadId: string },
    client: Pick<DadiVudClient, "stream">
  ) {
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
  readonly change = (change: (stream: BotThreadStream) => BotThreadStream): void => {
    const stream = change(this.#now.stream)
    if (stream === this.#now.stream) return
    this.#now = { ...this.#now, stream }
    this.#listeners.tell()
  }

  #open(): void {
    this.#stop()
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

  #take(batch: ThreadReplay | ThreadPatchBatch): void {
    try {
      this.change((stream) => foldThreadBatch(stream, batch))
      this.#failuresInARow = 0
    } catch {
      // Page and service no longer mean the same messages. The newest come again.
      this.#comeBack(null)
    }
  }

  #comeBack(error: unknown): void {
    this.#stop()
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
