import { useMemo, useSyncExternalStore } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLocalStorage, subscribeToStoredItem } from "../../../base/stored/index.ts"

const DOCK_PINS_STORAGE_KEY = "dock-pins"
const DOCK_PINS_EVENT = "dock-pins-changed"

/** By kind of panel. Kinds that nobody has chosen are pinned as they ask for it: docks have different ones. */
export type PinChoices = ReadonlyMap<string, boolean>

/** Which kinds people have pinned to the dock, and which they have taken from it. */
export function useDockPins() {
  const text = useSyncExternalStore(subscribeToStoredDockPins, readStoredDockPins)
  return useMemo(() => {
    const choices = parseDockPins(text)
    const setPinned = (kind: string, isPinned: boolean): void =>
      writeStoredDockPins(new Map([...choices, [kind, isPinned]]))
    return { choices, setPinned }
  }, [text])
}

const subscribeToStoredDockPins = (onStoreChange: () => void): (() => void) =>
  subscribeToStoredItem({ key: DOCK_PINS_STORAGE_KEY, event: DOCK_PINS_EVENT }, onStoreChange)

function readStoredDockPins(): string | null {
  return getLocalStorage()?.getItem(DOCK_PINS_STORAGE_KEY) ?? null
}

function writeStoredDockPins(choices: PinChoices): void {
  try {
    const text = JSON.stringify(Object.fromEntries(choices))
    getLocalStorage()?.setItem(DOCK_PINS_STORAGE_KEY, text)
  } catch {
    // The store is full: the pins stay as they were.
  }
  window.dispatchEvent(new Event(DOCK_PINS_EVENT))
}

function parseDockPins(text: string | null): PinChoices {
  try {
    const stored: unknown = JSON.parse(text ?? "{}")
    // Older versions kept what was pinned in one dock, and nothing of the others.
    if (Array.isArray(stored)) return new Map(stored.map((kind) => [String(kind), true]))
    const entries = isRecord(stored) ? Object.entries(stored) : []
    return new Map(entries.map(([kind, isPinned]) => [kind, isPinned === true]))
  } catch {
    return new Map()
  }
}
