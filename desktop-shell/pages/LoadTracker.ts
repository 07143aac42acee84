import { LoadError } from "../interface/Page.ts"
import { errorCode } from "./loadErrors.ts"

const aborted = "net::ERR_ABORTED"
const failed = "net::ERR_FAILED"
/** Nobody waits for an error page that does not come. */
const errorPageLimitMs = 5000

export interface Load {
  readonly url: string
  readonly isReload: boolean
  readonly done: Promise<void>
  readonly resolve: () => void
  readonly reject: (error: LoadError) => void
  /** The browser's name for the load, once it is known. */
  loaderId: string | null
  error: string | null
}

/** Follows what the app asked a page to load, among all else that the page loads. */
export class LoadTracker {
  #current: Load | null = null
  #lastErrorPage: string | null = null
  #lastComplete: string | null = null
  #onFail: (error: LoadError) => void

  constructor(onFail: (error: LoadError) => void) {
    this.#onFail = onFail
  }

  get isActive(): boolean {
    return this.#current !== null
  }

  isCurrent(load: Load): boolean {
    return this.#current === load
  }

  /** Replaces the load before, which counts as aborted. */
  begin(url: string, { isReload }: { readonly isReload: boolean }): Load {
    this.abort()
    const { promise: done, resolve, reject } = Promise.withResolvers<void>()
    // It may fail before its caller waits for it.
    done.catch(() => {})
    this.#current = { url, isReload, done, resolve, reject, loaderId: null, error: null }
    return this.#current
  }

  /**
   * The browser has brought the document or knows why not. Then it shows a page about the error, and
   * only after that it is ready for the next load.
   */
  answer(load: Load, loaderId: string | null, error: string | null): void {
    load.loaderId = loaderId
    load.error = error
    if (error === null) {
      // On a busy machine we hear all of it at once, and the answer last.
      if (loaderId !== null && loaderId === this.#lastComplete) this.finish(load)
      return
    }
    const isOver = error === aborted || loaderId === this.#lastErrorPage
    if (isOver) this.fail(load, error)
    else setTimeout(() => this.fail(load, error), errorPageLimitMs).unref()
  }

  /** A new document is shown. */
  commit(loaderId: string, url: string, isErrorPage: boolean): void {
    if (isErrorPage) this.#lastErrorPage = loaderId
    const load = this.#current
    if (load?.isReload) load.loaderId ??= loaderId
    if (load?.loaderId === loaderId) {
      if (isErrorPage) this.fail(load, load.error ?? failed)
    } else if (load?.loaderId) this.abort() // The page went elsewhere by itself.
    else if (!load && isErrorPage) this.#onFail(new LoadError(failed, errorCode(failed), url))
  }

  /** All that a document needs has come. */
  complete(loaderId: string): void {
    this.#lastComplete = loaderId
    if (this.#current?.loaderId === loaderId) this.finish(this.#current)
  }

  abort(): void {
    if (this.#current) this.fail(this.#current, aborted)
  }

  /** Nobody replaced the load: its process has ended. */
  breakOff(): void {
    if (this.#current) this.fail(this.#current, failed)
  }

  finish(load: Load): void {
    if (this.isCurrent(load)) this.#current = null
    load.resolve()
  }

  fail(load: Load, description: string, cause?: unknown): void {
    // A load that was replaced has failed already.
    if (!this.isCurrent(load)) return
    this.#current = null
    const error = new LoadError(description, errorCode(description), load.url, cause)
    load.reject(error)
    this.#onFail(error)
  }
}
