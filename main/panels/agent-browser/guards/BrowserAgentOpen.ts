import type { TabRequest } from "#shared/desktop/modules/index.ts"
import { orAborted } from "../../../base/waits/index.ts"
import {
  BrowserAgentErrorCode,
  browserInterruptError,
  type BrowserInterruptReason
} from "../service/BrowserOperationError.ts"
import type { BrowserService } from "../service/BrowserService.ts"
import { BROWSER_ENGINE_ADMISSION_MS } from "./runGotoWithTakeoverGuard.ts"

export interface OpenedTab {
  /** The panel comes to the front. */
  readonly focus: boolean
  readonly placement?: TabRequest<"move">["target"]
}

/** The window that shows the panel. */
export interface BrowserWindow {
  /** Opens an empty browser tab beside the conversation, and gives its instance. */
  readonly openTab: (tab: OpenedTab & { readonly codeSessionId: string }) => Promise<string>
}

interface AgentOpenOperation {
  /** Null until the tab is there. */
  pageId: string | null
  /** The user was to see it, and must not lose sight of it. */
  readonly requireVisible: boolean
  visible: boolean
  /** What happened to each page while it was not known which one is ours. */
  readonly earlyInput: Map<string, BrowserInterruptReason>
  takenOver: boolean
  readonly controller: AbortController
}

type OpeningBrowser = Pick<
  BrowserService,
  | "beginAgentActivity"
  | "isClosed"
  | "isPanelVisible"
  | "navigate"
  | "ready"
  | "stop"
  | "subscribePages"
  | "subscribeUserInteraction"
>

/** Opens pages for the agent of one conversation. Whoever uses such a page meanwhile keeps it. */
export class BrowserAgentOpen {
  readonly #service: OpeningBrowser
  readonly #window: BrowserWindow
  readonly #codeSessionId: string
  readonly #operations = new Set<AgentOpenOperation>()
  readonly #stops: readonly (() => void)[]

  constructor(service: OpeningBrowser, window: BrowserWindow, codeSessionId: string) {
    this.#service = service
    this.#window = window
    this.#codeSessionId = codeSessionId
    this.#stops = [
      service.subscribePages(() => this.#look()),
      service.subscribeUserInteraction((instanceId) => this.interrupt(instanceId))
    ]
  }

  /** Gives the page's instance once it has loaded, or after the time that an agent waits for a page. */
  async open(url: string, tab: OpenedTab, callerSignal: AbortSignal): Promise<string> {
    const operation: AgentOpenOperation = {
      pageId: null,
      requireVisible: tab.focus,
      visible: false,
      earlyInput: new Map(),
      takenOver: false,
      controller: new AbortController()
    }
    const signal = AbortSignal.any([callerSignal, operation.controller.signal])
    this.#operations.add(operation)
    try {
      signal.throwIfAborted()
      const opening = this.#window.openTab({ ...tab, codeSessionId: this.#codeSessionId })
      const pageId = await orAborted(opening, signal)
      operation.pageId = pageId
      const early = operation.earlyInput.get(pageId)
      if (early) this.#end(operation, early)
      signal.throwIfAborted()
      await this.#load(pageId, url, signal)
      return pageId
    } finally {
      this.#operations.delete(operation)
    }
  }

  interrupt(
    pageId: string,
    reason: BrowserInterruptReason = BrowserAgentErrorCode.UserTakeover
  ): void {
    for (const operation of this.#operations) this.#interrupt(operation, pageId, reason)
  }

  /** The page cannot be seen any more. */
  interruptHidden(pageId: string): void {
    for (const operation of this.#operations) {
      if (operation.requireVisible) {
        this.#interrupt(operation, pageId, BrowserAgentErrorCode.PageNotVisible)
      }
    }
  }

  close(): void {
    for (const stop of this.#stops) stop()
    for (const { controller } of this.#operations) {
      controller.abort(browserInterruptError(BrowserAgentErrorCode.BrowserUnavailable, "open"))
    }
  }

  async #load(pageId: string, url: string, signal: AbortSignal): Promise<void> {
    const end = this.#service.beginAgentActivity(pageId, { kind: "reading", action: "opening" })
    const patience = AbortSignal.timeout(BROWSER_ENGINE_ADMISSION_MS)
    const ending = AbortSignal.any([signal, patience])
    let isOpen = false
    try {
      const loaded = this.#service
        .navigate(pageId, url, BrowserAgentErrorCode.BrowserUnavailable)
        .then(() => this.#service.ready(pageId, ending))
      await orAborted(loaded, ending).catch((error: unknown) => {
        // A slow page goes on, and the agent reads it later.
        if (!patience.aborted || signal.aborted) throw error
      })
      isOpen = true
    } finally {
      end({ hold: isOpen })
    }
  }

  #look(): void {
    for (const operation of this.#operations) {
      const { pageId, requireVisible } = operation
      if (pageId === null) continue
      const isVisible = this.#service.isPanelVisible(pageId)
      const isHidden = requireVisible && operation.visible && !isVisible
      if (isHidden || this.#service.isClosed(pageId)) {
        this.#end(operation, BrowserAgentErrorCode.PageNotVisible)
      }
      operation.visible ||= isVisible
    }
  }

  #interrupt(operation: AgentOpenOperation, pageId: string, reason: BrowserInterruptReason): void {
    const { earlyInput } = operation
    if (operation.pageId === pageId) this.#end(operation, reason)
    else if (operation.pageId === null && !earlyInput.has(pageId)) earlyInput.set(pageId, reason)
  }

  #end(operation: AgentOpenOperation, reason: BrowserInterruptReason): void {
    const { pageId, takenOver, controller } = operation
    if (takenOver || controller.signal.aborted) return
    operation.takenOver = true
    controller.abort(browserInterruptError(reason, "open"))
    if (pageId !== null) this.#service.stop(pageId, reason)
  }
}
