import { useMemo, useSyncExternalStore } from "react"
import { getLocalStorage, subscribeToStoredItem } from "../../../base/stored/index.ts"

const DOCK_PINS_STORAGE_KEY = "dock-pins"
const DOCK_PINS_EVENT = "dock-pins-changed"

/** The kinds of panel that people pinned to the dock, in order; null until they have chosen. */
export function useDockPins() {
  const text = useSyncExternalStore(subscribeToStoredDockPins, readStoredDockPins)
  return useMemo(() => ({ pins: parseDockPins(text), setPins: writeStoredDockPins }), [text])
}

const subscribeToStoredDockPins = (onStoreChange: () => void): (() => void) =>
  subscribeToStoredItem({ key: DOCK_PINS_STORAGE_KEY, event: DOCK_PINS_EVENT }, onStoreChange)

function readStoredDockPins(): string | null {
  return getLocalStorage()?.getItem(DOCK_PINS_STORAGE_KEY) ?? null
}

function writeStoredDockPins(pins: readonly string[]): void {
  try {
    getLocalStorage()?.setItem(DOCK_PINS_STORAGE_KEY, JSON.stringify(pins))
  } catch {
    // The store is full: the pins stay as they were.
  }
  window.dispatchEvent(new Event(DOCK_PINS_EVENT))
}

function parseDockPins(text: string | null): readonly string[] | null {
  try {
    const stored: unknown = JSON.parse(text ?? "null")
    return Array.isArray(stored) ? stored.filter((kind) => typeof kind === "string") : null
  } catch {
    return null
  }
}
