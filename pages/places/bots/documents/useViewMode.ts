import { useState } from "react"
import { getLocalStorage } from "../../../base/stored/index.ts"

export type ViewMode = "list" | "grid"

const VIEW_MODE_KEY = "oska-bot-documents-view"

/** As its user has last seen the documents. */
export function useViewMode(): readonly [ViewMode, (mode: ViewMode) => void] {
  const [mode, setMode] = useState<ViewMode>(() =>
    getLocalStorage()?.getItem(VIEW_MODE_KEY) === "grid" ? "grid" : "list"
  )
  const change = (next: ViewMode): void => {
    setMode(next)
    try {
      getLocalStorage()?.setItem(VIEW_MODE_KEY, next)
    } catch {
      // It holds until the view is closed.
    }
  }
  return [mode, change]
}
