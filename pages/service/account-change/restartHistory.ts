import { goToHistoryEntry } from "./goToHistoryEntry.ts"

/** Leads home, whatever that is for the new account. */
const REBUILD_PATH = "/"
const indexKey = "__TSR_index"
/** The browser's name for the first entry that belongs to the account of now. Like the history, it outlives a reload. */
const historyStartKey = "history-start"

/** Lets the window's history begin anew: the entries before it belong to another account. */
export function restartHistory(): void {
  const { [indexKey]: index = 0 } = (history.state ?? {}) as { readonly [indexKey]?: number }
  const key = crypto.randomUUID()
  history.pushState({ [indexKey]: index + 1, __TSR_key: key, key }, "", REBUILD_PATH)
  sessionStorage.setItem(historyStartKey, navigation.currentEntry!.key)
}

/** From the first entry of this account to the present one. Infinite while the window has had only one account. */
export function stepsFromHistoryStart(): number {
  const start = sessionStorage.getItem(historyStartKey)
  const index = navigation.entries().findIndex(({ key }) => key === start)
  return index === -1 ? Infinity : navigation.currentEntry!.index - index
}

/** Also at the start of a page: the way back may lead to another document. */
function stayInRebuiltHistory(event?: PopStateEvent): void {
  if (stepsFromHistoryStart() >= 0) return
  event?.stopImmediatePropagation()
  goToHistoryEntry(sessionStorage.getItem(historyStartKey)!)
}

if ("navigation" in globalThis) {
  stayInRebuiltHistory()
  // Captured, so that the router hears nothing of it.
  addEventListener("popstate", stayInRebuiltHistory, { capture: true })
}
