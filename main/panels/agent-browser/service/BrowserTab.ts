import type {
  BrowserAgentActivity,
  BrowserLayout,
  BrowserPanelRequest,
  BrowserState
} from "#shared/desktop/modules/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import { orAborted } from "../../../base/waits/index.ts"
import { AgentPresence } from "./AgentPresence.ts"
import {
  BrowserAgentErrorCode,
  browserInterruptError,
  pageNotVisible,
  type BrowserOperationError
} from "./BrowserOperationError.ts"
import type { BrowserView } from "./BrowserView.ts"

/** Something that the agent does on a page. */
interface Operation {
  readonly interruption: AbortController
  /** The user has to see it. */
  readonly needsPanel: boolean
}

/** One tab of the panel: at most one live page, who follows it, and what the agent does there. */
export class BrowserTab {
  readonly presence = new AgentPresence(() => this.publish())
  readonly listeners = new Listeners<[state: BrowserState]>(logFault)
  readonly panelListeners = new Listeners<[request: BrowserPanelRequest]>(logFault)
  readonly #operations = new Set<Operation>()
  #view: BrowserView | null = null
  #layout: BrowserLayout | null = null
  /** Shown while no page is live. */
  #lastState: BrowserState

  constructor(state: BrowserState) {
    this.#lastState = state
  }

  get view(): BrowserView | null {
    return this.#view?.isClosed() ? null : this.#view
  }

  set view(view: BrowserView) {
    this.#view = view
    if (this.#layout) view.setLayout(this.#layout)
    this.publish()
  }

  get state(): BrowserState {
    const state = this.view?.state() ?? this.#lastState
    const { shown } = this.presence
    return shown ? { ...state, agentActivity: shown } : state
  }

  /** Where the panel has the page. Null before there is one. */
  get layout(): BrowserLayout | null {
    return this.#layout
  }

  get isPanelVisible(): boolean {
    return this.#layout?.visible ?? false
  }

  get isAgentBusy(): boolean {
    return this.#operations.size > 0
  }

  publish(): void {
    this.listeners.tell(this.state)
  }

  setLayout(layout: BrowserLayout): void {
    this.#layout = layout
    this.view?.setLayout(layout)
    if (layout.visible) return
    this.presence.letGo()
    for (const { needsPanel, interruption } of this.#operations) {
      if (needsPanel) interruption.abort(goneError(needsPanel))
    }
  }

  /** The user works here now. */
  takeOver(): void {
    for (const { interruption } of this.#operations) {
      interruption.abort(browserInterruptError(BrowserAgentErrorCode.UserTakeover))
    }
    this.presence.clear()
  }

  /** Lets the page go. */
  leave(): void {
    const { view } = this
    if (view) this.#lastState = { ...view.state(), isLoading: false }
    this.#view = null
    for (const { needsPanel, interruption } of this.#operations) {
      interruption.abort(goneError(needsPanel))
    }
    view?.close()
  }

  /** Shows in the panel what the agent does, for as long as it does it. */
  async operate<Value>(
    activity: BrowserAgentActivity,
    signal: AbortSignal,
    work: (signal: AbortSignal) => Promise<Value>
  ): Promise<Value> {
    const end = this.presence.begin(activity)
    let hasCompleted = false
    try {
      const value = await this.work(activity.kind === "acting", signal, work)
      hasCompleted = true
      return value
    } finally {
      end({ hold: hasCompleted })
    }
  }

  /** Fails as soon as the page goes or the user takes it over, also when the work itself hangs. */
  async work<Value>(
    needsPanel: boolean,
    signal: AbortSignal,
    work: (signal: AbortSignal) => Promise<Value>
  ): Promise<Value> {
    const { view } = this
    const operation = { interruption: new AbortController(), needsPanel }
    const ending = AbortSignal.any([signal, operation.interruption.signal])
    this.#operations.add(operation)
    try {
      const value = await orAborted(work(ending), ending)
      if (view !== this.view) throw goneError(needsPanel)
      return value
    } finally {
      this.#operations.delete(operation)
    }
  }
}

export const goneError = (needsPanel: boolean): BrowserOperationError =>
  pageNotVisible(`Browser view is no longer ${needsPanel ? "visible" : "open"}`)
