import {
  EMPTY_BROWSER_STATE,
  type BrowserAgentActivity,
  type BrowserLayout,
  type BrowserNavigationTarget,
  type BrowserPanelRequest,
  type BrowserState
} from "#shared/desktop/modules/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { logFault } from "../../../base/telemetry/index.ts"
import {
  browserHistoriesEqual,
  browserHistoryForUrl,
  currentHistoryEntry,
  keptHistory,
  type BrowserHistory
} from "./BrowserHistory.ts"
import {
  BrowserAgentErrorCode,
  browserUnavailable,
  pageNotVisible,
  type BrowserInterruptReason
} from "./BrowserOperationError.ts"
import { BrowserTab, goneError } from "./BrowserTab.ts"
import type { BrowserView, BrowserViewAdapter, BrowserViewEvent } from "./BrowserView.ts"
import type { BrowserViewState } from "./browserViewState.ts"
import {
  DEFAULT_BROWSER_SNAPSHOT_OPTIONS,
  type BrowserAction,
  type BrowserPageText,
  type BrowserScrollOptions,
  type BrowserScrollResult,
  type BrowserSnapshotOptions,
  type BrowserSnapshotResult
} from "./pageOperations.ts"

/** Each live page costs a process of its own. */
export const BROWSER_VIEW_IDLE_MS = 5 * 60_000

/** Chats go, and tabs with them, without a word to the browser. */
const MOST_KEPT_HISTORIES = 200

export interface BrowserServiceOptions {
  readonly adapter: Pick<BrowserViewAdapter, "create">
  /** What was kept at the last start. */
  readonly viewState: BrowserViewState
  /** Keeps it for the next one. */
  readonly publishViewState: (state: BrowserViewState) => void
  /** A page wants another tab beside its own. */
  readonly openTab: (url: string, target: Exclude<BrowserNavigationTarget, "current-tab">) => void
}

const neverAborted = (): AbortSignal => new AbortController().signal

/**
 * The tabs of a browser panel. Each keeps its history without a live page: one that nobody follows closes,
 * and comes back when somebody looks at it or the agent reads it.
 */
export class BrowserService {
  readonly #options: BrowserServiceOptions
  readonly #tabs = new Map<string, BrowserTab>()
  readonly #closedIds = new Set<string>()
  readonly #histories: Map<string, BrowserHistory>
  readonly #idleTimers = new Map<string, NodeJS.Timeout>()
  readonly #pageListeners = new Listeners(logFault)
  readonly #userListeners = new Listeners<[instanceId: string]>(logFault)
  #isDisposed = false

  constructor(options: BrowserServiceOptions) {
    this.#options = options
    this.#histories = new Map(Object.entries(options.viewState.histories))
  }

  /** Null for a tab that was closed or has shown nothing yet. */
  history(instanceId: string): BrowserHistory | null {
    if (this.isClosed(instanceId)) return null
    return this.view(instanceId)?.history() ?? this.#histories.get(instanceId) ?? null
  }

  /** Of the tabs that have one and no live page. */
  dormantHistories(): Readonly<Record<string, BrowserHistory>> {
    return Object.fromEntries([...this.#histories].filter(([id]) => !this.view(id)))
  }

  liveInstanceIds(): readonly string[] {
    return [...this.#tabs.keys()].filter((id) => this.view(id))
  }

  /** The live page, for what the panel does with it. */
  view(instanceId: string): BrowserView | null {
    return this.#tabs.get(instanceId)?.view ?? null
  }

  state(instanceId: string): BrowserState {
    return this.#tabs.get(instanceId)?.state ?? this.#dormantState(instanceId)
  }

  isClosed(instanceId: string): boolean {
    return this.#isDisposed || this.#closedIds.has(instanceId)
  }

  /** The page itself can be seen, and no dialog lies over it. */
  isVisible(instanceId: string): boolean {
    return this.view(instanceId)?.isVisible() ?? false
  }

  isPanelVisible(instanceId: string): boolean {
    return this.#tabs.get(instanceId)?.isPanelVisible ?? false
  }

  /** Also brings the tab's page back. Throws when the tab was closed. */
  subscribe(instanceId: string, listener: (state: BrowserState) => void): () => void {
    const tab = this.#instance(instanceId)
    this.#open(instanceId)
    const stop = tab.listeners.subscribe(listener)
    this.#cancelIdleClose(instanceId)
    return () => {
      stop()
      this.#scheduleIdleCloseIfUnwatched(instanceId)
    }
  }

  /** What the tab's page wants of the panel. Throws when the tab was closed. */
  subscribePanelRequests(
    instanceId: string,
    listener: (request: BrowserPanelRequest) => void
  ): () => void {
    return this.#instance(instanceId).panelListeners.subscribe(listener)
  }

  /** Told whenever pages come, go, move, show up or hide. */
  subscribePages(listener: () => void): () => void {
    return this.#pageListeners.subscribe(listener)
  }

  /** Told which tab's page the user has just used. */
  subscribeUserInteraction(listener: (instanceId: string) => void): () => void {
    return this.#userListeners.subscribe(listener)
  }

  setLayout(instanceId: string, layout: BrowserLayout): void {
    if (this.isClosed(instanceId)) return
    this.#instance(instanceId).setLayout(layout)
    if (layout.visible) {
      this.#open(instanceId)
      this.#cancelIdleClose(instanceId)
    } else {
      this.#scheduleIdleCloseIfUnwatched(instanceId)
    }
    this.#publishPages()
  }

  /** The panels have gone without a word: no page may stay over what is there instead. */
  hideAll(): void {
    for (const [instanceId, { layout }] of this.#tabs) {
      if (layout?.visible) this.setLayout(instanceId, { ...layout, visible: false })
    }
  }

  /** Completes when the load settles, or at once for a tab's first page. */
  async navigate(instanceId: string, url: string, reason?: BrowserInterruptReason): Promise<void> {
    const view = this.#open(instanceId)
    if (!view) this.#open(instanceId, url, reason)
    this.#scheduleIdleCloseIfUnwatched(instanceId)
    await view?.navigate(url, reason)
  }

  /** Settles once the page can be read. Opens it if it has to. */
  async ready(instanceId: string, signal: AbortSignal): Promise<void> {
    await this.#ensureOpenView(instanceId, signal)
  }

  stop(instanceId: string, reason: BrowserInterruptReason): void {
    this.view(instanceId)?.stop(reason)
  }

  async read(instanceId: string, signal = neverAborted()): Promise<BrowserPageText> {
    const { tab, view } = await this.#ensureOpenView(instanceId, signal)
    return tab.operate({ kind: "reading", action: "reading" }, signal, (ending) =>
      view.read(ending)
    )
  }

  async snapshot(
    instanceId: string,
    options: BrowserSnapshotOptions = DEFAULT_BROWSER_SNAPSHOT_OPTIONS,
    signal = neverAborted()
  ): Promise<BrowserSnapshotResult> {
    const { tab, view } = await this.#ensureOpenView(instanceId, signal)
    if (!view.snapshot) throw browserUnavailable("Browser snapshot is unavailable")
    return tab.operate({ kind: "reading", action: "inspecting" }, signal, (ending) =>
      view.snapshot!(options, ending)
    )
  }

  async scroll(
    instanceId: string,
    options: BrowserScrollOptions,
    signal = neverAborted()
  ): Promise<BrowserScrollResult> {
    const { tab, view } = this.#visibleView(instanceId, signal)
    if (!view.scroll) throw browserUnavailable("Browser scroll is unavailable")
    return tab.operate({ kind: "acting", action: "scrolling" }, signal, async (ending) => {
      const result = await view.scroll!(options, ending)
      if (!view.isVisible()) throw goneError(true)
      return result
    })
  }

  /** Clicks and types. What was done stays done, also when it has led to another tab. */
  async act(instanceId: string, action: BrowserAction, signal = neverAborted()): Promise<void> {
    const { tab, view } = this.#visibleView(instanceId, signal)
    if (!view.act) throw browserUnavailable("Browser actions are unavailable")
    const word = action.kind === "click" ? "clicking" : "typing"
    await tab.operate({ kind: "acting", action: word }, signal, (ending) =>
      view.act!(action, ending)
    )
  }

  /** Shows in the panel that the agent is there. Gives what ends it. */
  beginAgentActivity(
    instanceId: string,
    activity: BrowserAgentActivity
  ): (end: { readonly hold: boolean }) => void {
    return this.#instance(instanceId).presence.begin(activity)
  }

  clearAgentActivity(instanceId: string): void {
    this.#tabs.get(instanceId)?.presence.clear()
  }

  /** Lets the tab's page go, and keeps its history. */
  sleep(instanceId: string): void {
    this.#cancelIdleClose(instanceId)
    if (!this.view(instanceId)) return
    this.#tabs.get(instanceId)?.leave()
    this.#publishPages()
  }

  /** Has all histories kept for the next start. */
  publishViewState(): void {
    const histories = Object.fromEntries(this.#histories)
    this.#options.publishViewState({ version: 2, histories })
  }

  /** For good: nothing opens under the id again. */
  close(instanceId: string): void {
    if (this.isClosed(instanceId)) return
    this.#closedIds.add(instanceId)
    if (this.#histories.delete(instanceId)) this.publishViewState()
    this.#cancelIdleClose(instanceId)
    const tab = this.#tabs.get(instanceId)
    this.#tabs.delete(instanceId)
    if (tab) endTab(tab)
    this.#publishPages()
  }

  /** The histories stay for the next start. Throws what the views have thrown. */
  closeAll(): void {
    this.#isDisposed = true
    const errors: unknown[] = []
    for (const tab of this.#tabs.values()) {
      try {
        endTab(tab)
      } catch (error) {
        errors.push(error)
      }
    }
    this.#tabs.clear()
    this.#closedIds.clear()
    for (const id of this.#idleTimers.keys()) this.#cancelIdleClose(id)
    this.#publishPages()
    if (errors.length > 1) throw new AggregateError(errors, "Failed to close all browser views")
    if (errors.length === 1) throw errors[0]
  }

  /** The tab's record, made on first use. */
  #instance(instanceId: string): BrowserTab {
    if (this.#isDisposed) throw new Error("Browser session is closed")
    if (this.#closedIds.has(instanceId)) {
      throw new Error(`Browser instance ${instanceId} is closed`)
    }
    const tab = this.#tabs.get(instanceId) ?? new BrowserTab(this.#dormantState(instanceId))
    this.#tabs.set(instanceId, tab)
    return tab
  }

  #dormantState(instanceId: string): BrowserState {
    const history = this.#histories.get(instanceId)
    return history
      ? { ...EMPTY_BROWSER_STATE, ...currentHistoryEntry(history) }
      : EMPTY_BROWSER_STATE
  }

  /** The tab's live page: from the address, else from its history. Null when there is nothing to show. */
  #open(instanceId: string, url?: string, reason?: BrowserInterruptReason): BrowserView | null {
    if (this.isClosed(instanceId)) return null
    const live = this.view(instanceId)
    if (live) return live
    const history = url === undefined ? this.#histories.get(instanceId) : browserHistoryForUrl(url)
    if (!history) return null
    const tab = this.#instance(instanceId)
    const isWanted = reason === BrowserAgentErrorCode.UserTakeover
    const view = this.#options.adapter.create(history, instanceId, isWanted)
    view.subscribe(() => {
      if (tab.view !== view) return
      this.#saveHistory(instanceId, view.history())
      tab.publish()
    })
    view.subscribeEvents((event) => {
      if (tab.view === view) this.#hear(instanceId, view, event)
    })
    tab.view = view
    // The app may end before the page has come.
    this.#saveHistory(instanceId, history)
    this.#publishPages()
    return view
  }

  #hear(instanceId: string, view: BrowserView, event: BrowserViewEvent): void {
    const { _tag: what } = event
    const tab = this.#instance(instanceId)
    if (what === "UserInteraction") {
      tab.takeOver()
      this.#userListeners.tell(instanceId)
    } else if ("request" in event) {
      tab.panelListeners.tell(event.request)
    } else if ("url" in event) {
      const { url, target } = event
      if (target === "current-tab") void view.navigate(url)
      else this.#options.openTab(url, target)
    }
  }

  /** Also for a tab that the panel does not show: then its page lives for the idle time. */
  async #ensureOpenView(instanceId: string, signal: AbortSignal) {
    signal.throwIfAborted()
    const live = this.view(instanceId)
    const view = live ?? this.#open(instanceId)
    if (!view) throw pageNotVisible("No active browser view")
    if (!live) this.#scheduleIdleCloseIfUnwatched(instanceId)
    const tab = this.#instance(instanceId)
    if (view.ready) await tab.work(false, signal, (ending) => view.ready!(ending))
    return { tab, view }
  }

  /** Never opens a page: what the agent does there, the user has to see. */
  #visibleView(instanceId: string, signal: AbortSignal) {
    signal.throwIfAborted()
    const view = this.view(instanceId)
    if (!view) throw pageNotVisible("No active browser view")
    if (!view.isVisible()) throw pageNotVisible("Browser view is not visible")
    return { tab: this.#instance(instanceId), view }
  }

  #scheduleIdleCloseIfUnwatched(instanceId: string): void {
    const tab = this.#tabs.get(instanceId)
    if (!tab?.view || tab.listeners.size > 0 || this.#idleTimers.has(instanceId)) return
    const timer = setTimeout(() => {
      this.#idleTimers.delete(instanceId)
      if (tab.isAgentBusy) this.#scheduleIdleCloseIfUnwatched(instanceId)
      else this.sleep(instanceId)
    }, BROWSER_VIEW_IDLE_MS)
    this.#idleTimers.set(instanceId, timer.unref())
  }

  #cancelIdleClose(instanceId: string): void {
    clearTimeout(this.#idleTimers.get(instanceId))
    this.#idleTimers.delete(instanceId)
  }

  #saveHistory(instanceId: string, current: BrowserHistory | null): void {
    const history = current && keptHistory(current)
    const saved = this.#histories.get(instanceId)
    if (!history || (saved && browserHistoriesEqual(history, saved))) return
    // The tab that was used last stands last.
    this.#histories.delete(instanceId)
    this.#histories.set(instanceId, history)
    this.#dropOldHistories()
    this.publishViewState()
  }

  #dropOldHistories(): void {
    for (const id of this.#histories.keys()) {
      if (this.#histories.size <= MOST_KEPT_HISTORIES) return
      if (!this.view(id)) this.#histories.delete(id)
    }
  }

  #publishPages(): void {
    this.#pageListeners.tell()
  }
}

function endTab(tab: BrowserTab): void {
  tab.listeners.clear()
  tab.panelListeners.clear()
  tab.presence.clear()
  tab.leave()
}
