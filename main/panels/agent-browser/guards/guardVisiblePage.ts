import {
  BrowserAgentErrorCode,
  BrowserOperationError,
  type BrowserInterruptReason
} from "../service/BrowserOperationError.ts"
import type { BrowserService } from "../service/BrowserService.ts"

export interface PageGuardOptions {
  /** What is guarded, for the agent's messages. */
  readonly label: string
  readonly timeoutMs: number
  /** The page stops loading as well. */
  readonly stopOnAbort: boolean
}

export interface PageGuard {
  /** Its reason is a `BrowserOperationError`. */
  readonly signal: AbortSignal
  readonly dispose: () => void
}

export type GuardedBrowser = Pick<
  BrowserService,
  "isClosed" | "isPanelVisible" | "stop" | "subscribePages" | "subscribeUserInteraction"
>

/**
 * Ends what the agent does on a page: when the caller gives up, the time is over, the user takes the page
 * over, or it stops being seen. One that was hidden from the start may work on.
 */
export function guardVisiblePage(
  service: GuardedBrowser,
  pageId: string,
  callerSignal: AbortSignal,
  { label, timeoutMs, stopOnAbort }: PageGuardOptions
): PageGuard {
  const controller = new AbortController()
  let wasVisible = service.isPanelVisible(pageId)

  const abort = (reason: BrowserInterruptReason): void => {
    if (controller.signal.aborted) return
    controller.abort(browserAbortError(reason, label))
    if (stopOnAbort) service.stop(pageId, reason)
  }
  const giveUp = (): void => abort(BrowserAgentErrorCode.BrowserUnavailable)
  const look = (): void => {
    const isVisible = service.isPanelVisible(pageId)
    if (service.isClosed(pageId) || (wasVisible && !isVisible)) {
      abort(BrowserAgentErrorCode.PageNotVisible)
    }
    wasVisible ||= isVisible
  }
  const timer = setTimeout(() => abort(BrowserAgentErrorCode.OperationTimeout), timeoutMs)
  timer.unref()
  const stops = [
    service.subscribePages(look),
    service.subscribeUserInteraction((instanceId) => {
      if (instanceId === pageId) abort(BrowserAgentErrorCode.UserTakeover)
    })
  ]
  callerSignal.addEventListener("abort", giveUp)
  if (callerSignal.aborted) giveUp()
  look()

  return {
    signal: controller.signal,
    dispose() {
      clearTimeout(timer)
      callerSignal.removeEventListener("abort", giveUp)
      for (const stop of stops) stop()
    }
  }
}

function browserAbortError(code: BrowserInterruptReason, label: string): BrowserOperationError {
  const message = {
    user_takeover: `${label} interrupted by user takeover`,
    page_not_visible: "Browser page is no longer visible",
    operation_timeout: `${label} timed out`,
    browser_unavailable: `${label} interrupted`
  }[code]
  return new BrowserOperationError({ code, message })
}
