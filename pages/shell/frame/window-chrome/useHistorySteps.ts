import { useSyncExternalStore } from "react"
import { isAtHistoryStart } from "../../../service/account-change/index.ts"
import { subscribeHistoryTraversal } from "./subscribeHistoryTraversal.ts"

export interface HistorySteps {
  readonly canGoBack: boolean
  readonly canGoForward: boolean
}

/** Where the page's history leads from here. */
export const useHistorySteps = (): HistorySteps => ({
  canGoBack: useSyncExternalStore(subscribeHistoryTraversal, canGoBack),
  canGoForward: useSyncExternalStore(subscribeHistoryTraversal, canGoForward)
})

const canGoBack = (): boolean => leads("canGoBack") && !isAtHistoryStart()
const canGoForward = (): boolean => leads("canGoForward")

/** Possible as far as one knows, in a browser that does not tell. */
const leads = (step: keyof HistorySteps): boolean =>
  !("navigation" in window) || window.navigation[step]
