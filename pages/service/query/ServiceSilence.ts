import type { TRPCLink } from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import { observable, type Unsubscribable } from "@trpc/server/observable"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { isNetworkError } from "./errors/isNetworkError.ts"

/** After this long people wonder whether anything will come. */
const patienceMs = 5000

/** With these a server on the way speaks, or a service that cannot do its work. */
const absentStatuses: ReadonlySet<number | null> = new Set([502, 503, 504])

/** Whether the service has left the page's questions without an answer for a while. */
export class ServiceSilence {
  readonly #subscribers = new Listeners()
  /** What was asked since the last answer. A question that failed stays: it has told nothing new. */
  readonly #unanswered = new Set<object>()
  /** By those who still wait: how to send their question once more. */
  readonly #waiting = new Listeners()
  #timer: ReturnType<typeof setTimeout> | undefined
  #isSilent = false

  readonly subscribe = this.#subscribers.subscribe

  readonly isSilent = (): boolean => this.#isSilent

  ask(question: object): void {
    this.#unanswered.add(question)
    this.#timer ??= setTimeout(() => this.#change(true), patienceMs)
  }

  /** Nobody waits for the answer any more. */
  withdraw(question: object): void {
    if (this.#unanswered.delete(question) && this.#unanswered.size === 0) this.#stopWaiting()
  }

  /** Until the returned function is called, `ask` is how somebody who waits asks again. */
  wait(ask: () => void): () => void {
    return this.#waiting.subscribe(ask)
  }

  /** A question that hangs may never be answered, while the same one gets through. */
  askAgain(): void {
    this.#waiting.tell()
  }

  hearAnswer(): void {
    this.#unanswered.clear()
    this.#stopWaiting()
    this.#change(false)
  }

  #stopWaiting(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
  }

  #change(isSilent: boolean): void {
    if (isSilent === this.#isSilent) return
    this.#isSilent = isSilent
    this.#subscribers.tell()
  }
}

/** Lets `silence` hear of all questions. Changes may take their time, so they count only as answers. */
export const silenceLink =
  <Router extends AnyRouter>(silence: ServiceSilence): TRPCLink<Router> =>
  () =>
  ({ op, next }) =>
    observable((observer) => {
      let hasFailed = false
      let tries = 0
      const asked: Unsubscribable[] = []
      const ask = (): void => {
        const number = ++tries
        const asking = next(op).subscribe({
          next(answer) {
            silence.hearAnswer()
            observer.next(answer)
          },
          error(error) {
            // The same question is on its way once more.
            if (number < tries) return
            hasFailed = true
            const isAbsent = isNetworkError(error) || absentStatuses.has(getErrorHttpStatus(error))
            if (!isAbsent) silence.hearAnswer()
            observer.error(error)
          },
          complete: () => observer.complete()
        })
        asked.push(asking)
      }
      const isQuestion = op.type === "query"
      if (isQuestion) silence.ask(op)
      const stopWaiting = isQuestion ? silence.wait(ask) : undefined
      ask()
      return () => {
        stopWaiting?.()
        if (!hasFailed || op.signal?.aborted) silence.withdraw(op)
        for (const asking of asked) asking.unsubscribe()
      }
    })
