import { ChatRequestError } from "../errors/ChatRequestError.ts"
import { toChatRequestError } from "../errors/toChatRequestError.ts"
import type { FollowAnswerOptions } from "./followAnswer.ts"
import type { ReplyRequest } from "./openReply.ts"

export interface AnswerReaderOptions extends Omit<FollowAnswerOptions, "request" | "signal"> {
  readonly onStart: (request: ReplyRequest) => void
  /** The connection broke and could not be replaced at once. */
  readonly onReconnecting: () => void
  readonly onFailure: (error: ChatRequestError) => void
  /** Nothing is read any more, and no other request has taken its place. */
  readonly onEnd: () => void
}

/** Reads one answer at a time into the page's copies. */
export class AnswerReader {
  readonly #options: AnswerReaderOptions
  #reading: AbortController | null = null

  constructor(options: AnswerReaderOptions) {
    this.#options = options
  }

  /** Of what is being read. Null while nothing is. */
  get signal(): AbortSignal | null {
    return this.#reading?.signal ?? null
  }

  /** Settles as soon as the service has taken the request, or when that has failed. */
  follow(request: ReplyRequest): Promise<boolean> {
    const { promise, resolve } = Promise.withResolvers<boolean>()
    void this.#read(request, () => resolve(true)).then(() => resolve(false))
    return promise
  }

  /** The answer goes on in the service. */
  leave(): void {
    this.#reading?.abort()
  }

  /** The same, and nobody is told of an end: another request follows at once. */
  leaveForNext(): void {
    this.leave()
    this.#reading = null
  }

  async #read(request: ReplyRequest, onTaken: () => void): Promise<void> {
    this.leave()
    const reading = new AbortController()
    this.#reading = reading
    const { onStart, onReconnecting, onBootstrap, onFailure, onEnd, ...options } = this.#options
    onStart(request)
    let failures = 0
    try {
      // Whoever only opens the app needs none of what reads answers.
      const { followAnswer } = await import("./followAnswer.ts")
      await followAnswer({
        ...options,
        request,
        signal: reading.signal,
        wait: (signal, delayMs) => {
          // The first attempt mostly helps, before anybody has noticed.
          if (++failures > 1) onReconnecting()
          return options.wait(signal, delayMs)
        },
        onBootstrap: (bootstrap) => {
          failures = 0
          onBootstrap?.(bootstrap)
          onTaken()
        }
      })
    } catch (error) {
      // Whoever has left wants to hear of nothing.
      const isLeft = reading.signal.aborted && !(reading.signal.reason instanceof ChatRequestError)
      if (!isLeft) onFailure(toChatRequestError(error, "stream"))
    }
    if (this.#reading !== reading) return
    this.#reading = null
    onEnd()
  }
}
