import type { AppServerPublicHistoryEntry, AppServerPublicState } from "../replica/ReplicaState.ts"
import { canStartHistoryWindow } from "./canStartHistoryWindow.ts"

type PinningState = Pick<AppServerPublicState, "session" | "activeCallbacks" | "history">

/** The turn that runs or waits for the user. */
export const activeTurnIdOf = ({
  session: { status }
}: Pick<AppServerPublicState, "session">): string | undefined =>
  status.type === "running" || status.type === "blocked" ? status.activeTurnId : undefined

/** Where the first entry stands that can still change. The number of entries when none can. */
export function firstPinnedHistoryIndex(state: PinningState): number {
  const { entries } = state.history
  const activeTurnId = activeTurnIdOf(state)
  const open = new Set(state.activeCallbacks.map(({ callbackId }) => callbackId))
  const isPinned = (entry: AppServerPublicHistoryEntry) =>
    entry.generationStatus !== "completed" ||
    (activeTurnId !== undefined && entry.turnId === activeTurnId) ||
    (entry.type === "callback" && open.has(entry.callbackId))
  const index = entries.findIndex(isPinned)
  return index === -1 ? entries.length : index
}

/** At which a part of the history must begin, at the latest, to hold whole turns and all that can change. */
export function oldestPinnedEntryId(state: PinningState): string | undefined {
  const { entries } = state.history
  const first = firstPinnedHistoryIndex(state)
  if (first === entries.length) return undefined
  const start = entries.findLastIndex(
    (_, index) => index <= first && canStartHistoryWindow(entries, index)
  )
  return entries[Math.max(0, start)]?.id
}
