/** Leads home, whatever that is for the new account. */
const REBUILD_PATH = "/"
const indexKey = "__TSR_index"

/** The first entry that belongs to the account of now; null while the page has had only one. */
let historyStart: { readonly index: number; readonly key: string } | null = null

/** Lets the window's history begin anew: the entries before it belong to another account. */
export function restartHistory(): void {
  const index = indexOf(history.state) + 1
  const key = crypto.randomUUID()
  history.pushState({ [indexKey]: index, __TSR_key: key, key }, "", REBUILD_PATH)
  // Captured, so that the router hears nothing of it.
  if (!historyStart) addEventListener("popstate", stayInRebuiltHistory, { capture: true })
  historyStart = { index, key: navigation.currentEntry!.key }
}

/** Whether everything before the present entry belongs to another account. */
export const isAtHistoryStart = (): boolean =>
  historyStart !== null && indexOf(history.state) <= historyStart.index

function stayInRebuiltHistory(event: PopStateEvent): void {
  if (!historyStart || indexOf(event.state) >= historyStart.index) return
  event.stopImmediatePropagation()
  // By name and not by distance: several steps back may still be on their way.
  const { committed, finished } = navigation.traverseTo(historyStart.key)
  for (const end of [committed, finished]) end?.catch(() => {})
}

/** Where the router counts its entries. */
function indexOf(state: unknown): number {
  const { [indexKey]: index = 0 } = (state ?? {}) as { readonly [indexKey]?: number }
  return index
}
