import {
  BrowserAgentErrorCode,
  BrowserOperationError,
  browserUnavailable,
  pageNotVisible
} from "../service/BrowserOperationError.ts"
import type {
  BrowserAction,
  BrowserPageText,
  BrowserScrollOptions,
  BrowserScrollResult,
  BrowserSnapshotOptions,
  BrowserSnapshotResult
} from "../service/pageOperations.ts"
import type { BrowserEngine } from "./BrowserEngine.ts"

const { BrowserUnavailable, PageNotVisible } = BrowserAgentErrorCode

export interface AgentPageOptions {
  readonly engine: BrowserEngine
  readonly url: () => string
  readonly isClosed: () => boolean
  readonly isVisible: () => boolean
  readonly isLoading: () => boolean
}

/** What the agent reads and does on a page. It fails when the page turns into another one meanwhile. */
export class AgentPage {
  readonly #options: AgentPageOptions
  readonly #engine: BrowserEngine
  /** Grows with each way to another place, also in the same document. */
  #navigationGeneration = 0
  #documentGeneration = 0
  #runningScrolls = 0

  constructor(options: AgentPageOptions) {
    this.#options = options
    this.#engine = options.engine
  }

  /** Somebody has asked for another address. */
  leave(): void {
    this.#navigationGeneration++
  }

  startNavigation(isSameDocument: boolean): void {
    this.#navigationGeneration++
    if (!isSameDocument) this.#documentGeneration++
    // Scrolling can change the address.
    if (!isSameDocument || this.#runningScrolls === 0) this.#engine.interrupt(BrowserUnavailable)
  }

  read(signal: AbortSignal): Promise<BrowserPageText> {
    return this.#look("reading", () => this.#engine.read(signal))
  }

  snapshot(options: BrowserSnapshotOptions, signal: AbortSignal): Promise<BrowserSnapshotResult> {
    return this.#look("inspecting", () => this.#engine.snapshot(options, signal))
  }

  async scroll(options: BrowserScrollOptions, signal: AbortSignal): Promise<BrowserScrollResult> {
    this.#checkVisible()
    const generation = this.#documentGeneration
    this.#runningScrolls++
    try {
      return await orChanged(this.#engine.scroll(options, signal), () => {
        if (!this.#options.isVisible()) throw pageNotVisible("Browser view is no longer visible")
        if (this.#options.isLoading() || generation !== this.#documentGeneration) {
          this.#engine.interrupt(BrowserUnavailable)
          throw browserUnavailable("Browser page changed while scrolling")
        }
      })
    } finally {
      this.#runningScrolls--
    }
  }

  async act(action: BrowserAction, signal: AbortSignal): Promise<void> {
    this.#checkVisible()
    await this.#engine.act(action, signal)
  }

  async #look<Value>(label: string, work: () => Promise<Value>): Promise<Value> {
    const { url, isClosed, isLoading } = this.#options
    if (isClosed()) throw pageNotVisible("No active browser view")
    if (isLoading()) throw browserUnavailable("Browser page is still loading")
    const before = url()
    const generation = this.#navigationGeneration
    return orChanged(work(), () => {
      if (isClosed()) throw pageNotVisible("Browser view is no longer open")
      const isSame = before === url() && generation === this.#navigationGeneration
      if (isSame && !isLoading()) return
      this.#engine.interrupt(BrowserUnavailable)
      throw browserUnavailable(`Browser page changed while ${label}`)
    })
  }

  #checkVisible(): void {
    if (!this.#options.isVisible()) throw pageNotVisible("Browser view is not visible")
    if (this.#options.isLoading()) throw browserUnavailable("Browser page is still loading")
  }
}

/**
 * What the work gives, once `check` has found nothing. A change of the page also breaks off the work: then
 * the agent hears of the change.
 */
async function orChanged<Value>(work: Promise<Value>, check: () => void): Promise<Value> {
  const value = await work.catch((error: unknown) => {
    const isBrokenOff =
      error instanceof BrowserOperationError &&
      (error.code === BrowserUnavailable || error.code === PageNotVisible)
    if (isBrokenOff) check()
    throw error
  })
  check()
  return value
}
