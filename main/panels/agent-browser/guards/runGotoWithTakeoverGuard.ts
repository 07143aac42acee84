import { orAborted } from "../../../base/waits/index.ts"
import { BrowserAgentErrorCode } from "../service/BrowserOperationError.ts"
import type { BrowserService } from "../service/BrowserService.ts"
import { guardVisiblePage, type GuardedBrowser } from "./guardVisiblePage.ts"

/** The longest that the agent waits for a page. */
export const BROWSER_ENGINE_ADMISSION_MS = 30_000

/** Takes a page to an address for the agent. A load that fails is no failure here: the page shows it. */
export async function runGotoWithTakeoverGuard(
  service: GuardedBrowser & Pick<BrowserService, "navigate">,
  pageId: string,
  url: string,
  callerSignal: AbortSignal
): Promise<void> {
  const guard = guardVisiblePage(service, pageId, callerSignal, {
    label: "Browser navigation",
    timeoutMs: BROWSER_ENGINE_ADMISSION_MS,
    stopOnAbort: true
  })
  try {
    guard.signal.throwIfAborted()
    // The reason ends what the agent still does on the page that it leaves.
    const navigation = service.navigate(pageId, url, BrowserAgentErrorCode.BrowserUnavailable)
    const settled = navigation.catch(() => {})
    await orAborted(settled, guard.signal)
    guard.signal.throwIfAborted()
  } finally {
    guard.dispose()
  }
}
