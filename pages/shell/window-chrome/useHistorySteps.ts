import { useSyncExternalStore } from "react"
import { subscribeHistoryTraversal } from "./subscribeHistoryTraversal.ts"

export interface HistorySteps {
  readonly canGoBack: boolean
  readonly canGoForward: boolean
}

/** Where the page's history leads from here. */
export function useHistorySteps(): HistorySteps {
  return {
    canGoBack: useSyncExternalStore(subscribeHistoryTraversal, () => window.navigation.canGoBack),
    canGoForward: useSyncExternalStore(
      subscribeHistoryTraversal,
      () => window.navigation.canGoForward
    )
  }
}
