/*
 * Turns the messages to and from a worker into promises. A request is filed under a fresh number
 * and posted, and the answer that carries this number settles it, after its pictures were handed
 * on. An error event, an unreadable answer or a long silence ends the worker for good: what waits
 * is rejected, the owner is told through `onCrash`, and later requests are rejected with the same
 * error. Closing it with `end` rejects what waits too, but calls no `onCrash`.
 */
import type {
  EditorAnswer,
  EditorErrorCode,
  EditorMedia,
  EditorRequestKind,
  EditorRequests
} from "#shared/records/presentations/editorMessages.ts"

export type ClientErrorCode =
  | EditorErrorCode
  | "invalid-selection"
  | "worker-failed"
  | "runtime-not-ready"
  | "unexpected-response"

/** Why a deck or a change of it came to nothing. */
export class PresentationEditorClientError extends Error {
  override readonly name = "PresentationEditorClientError"
  readonly code: ClientErrorCode
  /** How the worker has ended. */
  readonly workerFailure: string | null

  constructor(code: ClientErrorCode, message: string, workerFailure: string | null = null) {
    super(message)
    this.code = code
    this.workerFailure = workerFailure
  }
}

export const closedError = () =>
  new PresentationEditorClientError("editor-not-open", "The deck was closed")

interface Waiting {
  readonly kind: EditorRequestKind
  /**
   * Requests of different kinds share one map. With `never` as the parameter the resolver of each
   * kind fits in, and `#take` has to compare the kinds before it casts.
   */
  readonly resolve: (value: never) => void
  readonly reject: (error: PresentationEditorClientError) => void
}

const startWorker = (): Worker =>
  // In one expression, or the build takes the worker for a picture.
  new Worker(new URL("../../../../workers/presentation-editing/start.ts", import.meta.url), {
    type: "module"
  })

/** Even the largest decks are opened and saved sooner. */
const LONGEST_SILENCE_MS = 60_000
/** It is looked at so often: a machine that has slept adds no more than this. */
const LOOK_EACH_MS = 10_000

/** Asks the worker that holds an open deck. */
export class PresentationEditorClient {
  readonly #worker: Worker
  readonly #waiting = new Map<number, Waiting>()
  readonly #onMedia: (media: readonly EditorMedia[]) => void
  readonly #onCrash: (error: PresentationEditorClientError) => void
  readonly #watch = setInterval(() => this.#lookAfter(), LOOK_EACH_MS)
  /**
   * Counted in looks, not read from a clock: a long sleep of the machine passes as one look
   * instead of as minutes of silence.
   */
  #silentMs = 0
  #lastId = 0
  #crash: PresentationEditorClientError | null = null

  constructor(options: {
    /** Pictures come before the drawings that name them. */
    readonly onMedia: (media: readonly EditorMedia[]) => void
    readonly onCrash: (error: PresentationEditorClientError) => void
    readonly start?: (() => Worker) | undefined
  }) {
    this.#onMedia = options.onMedia
    this.#onCrash = options.onCrash
    this.#worker = (options.start ?? startWorker)()
    this.#worker.addEventListener("message", ({ data }: MessageEvent<EditorAnswer>) =>
      this.#take(data)
    )
    this.#worker.addEventListener("error", (event) => this.#fail(event.message || "It has ended"))
    this.#worker.addEventListener("messageerror", () => this.#fail("Its answer can't be read"))
  }

  ask<Kind extends EditorRequestKind>(
    kind: Kind,
    request: EditorRequests[Kind]["ask"],
    transfer: Transferable[] = []
  ): Promise<EditorRequests[Kind]["answer"]> {
    if (this.#crash) return Promise.reject(this.#crash)
    const id = ++this.#lastId
    const { promise, resolve, reject } = Promise.withResolvers<EditorRequests[Kind]["answer"]>()
    this.#waiting.set(id, { kind, resolve, reject })
    this.#worker.postMessage({ id, kind, ...request }, transfer)
    return promise
  }

  end(): void {
    clearInterval(this.#watch)
    this.#worker.terminate()
    this.#rejectAll(closedError())
  }

  #lookAfter(): void {
    // Silence counts only while something waits, and any answer sets it back. Six looks in a row
    // reach 60,000, so a lone request fails 50 to 60 seconds after it was asked.
    this.#silentMs = this.#waiting.size > 0 ? this.#silentMs + LOOK_EACH_MS : 0
    if (this.#silentMs >= LONGEST_SILENCE_MS) this.#fail("It doesn't answer")
  }

  #take(answer: EditorAnswer): void {
    this.#silentMs = 0
    const waiting = this.#waiting.get(answer.id)
    // Pictures are handed on even if nobody waits for this number, and before the promise settles,
    // so that they are there when the asker goes on with a drawing.
    this.#onMedia(answer.media)
    if (!waiting) return
    this.#waiting.delete(answer.id)
    if (answer.status === "error") {
      waiting.reject(new PresentationEditorClientError(answer.code, answer.message))
    } else if (answer.value.kind === waiting.kind) waiting.resolve(answer.value as never)
    else {
      const message = `${waiting.kind} was answered with ${answer.value.kind}`
      waiting.reject(new PresentationEditorClientError("unexpected-response", message))
    }
  }

  /** It takes its deck along: nothing that is asked later is answered. */
  #fail(how: string): void {
    // One worker can fail in several ways, such as an error after a silence. The first one counts,
    // so `onCrash` is called once at most.
    if (this.#crash) return
    const message = "The editor has stopped"
    this.#crash = new PresentationEditorClientError("worker-failed", message, how)
    clearInterval(this.#watch)
    this.#worker.terminate()
    // Rejected promises tell their askers in a later microtask, so `onCrash` has run before any of
    // them goes on.
    this.#rejectAll(this.#crash)
    this.#onCrash(this.#crash)
  }

  #rejectAll(error: PresentationEditorClientError): void {
    for (const { reject } of this.#waiting.values()) reject(error)
    this.#waiting.clear()
  }
}
