import { useSyncExternalStore } from "react"
import { findHistoryStep } from "../../../service/navigation/index.ts"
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

const canGoBack = (): boolean => leads("back")
const canGoForward = (): boolean => leads("forward")

/** Possible as far as one knows, in a browser that does not tell. */
const leads = (direction: "back" | "forward"): boolean =>
  !("navigation" in window) || findHistoryStep(direction) !== undefined
