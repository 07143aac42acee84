import { goToHistoryEntry, stepsFromHistoryStart } from "../account-change/index.ts"

type Direction = "back" | "forward"

const gone = new Set<string>()

/** Something was deleted: the ways back and forward pass by all pages that have its id in their path. */
export const passByInHistory = (id: string): void => void gone.add(id)

/** Where a step leads: to no page of an earlier account, and to none that is gone. */
export function findHistoryStep(direction: Direction): NavigationHistoryEntry | undefined {
  const entries = navigation.entries()
  const { index } = navigation.currentEntry!
  return direction === "forward"
    ? entries.slice(index + 1).find(isThere)
    : entries.slice(Math.max(0, index - stepsFromHistoryStart()), index).findLast(isThere)
}

const isThere = ({ url }: NavigationHistoryEntry): boolean =>
  !url || !new URL(url).pathname.split("/").some((part) => gone.has(part))

let lastIndex = 0

function passBy(event: PopStateEvent): void {
  const entry = navigation.currentEntry!
  if (isThere(entry)) return
  const directions: Direction[] = ["back", "forward"]
  if (entry.index > lastIndex) directions.reverse()
  const next = findHistoryStep(directions[0]!) ?? findHistoryStep(directions[1]!)
  if (!next) return
  event.stopImmediatePropagation()
  goToHistoryEntry(next.key)
}

if ("navigation" in globalThis) {
  navigation.addEventListener("currententrychange", ({ from }) => {
    lastIndex = from.index
  })
  // Captured, so that the router hears nothing of it.
  addEventListener("popstate", passBy, { capture: true })
}
