import { useCallback, useSyncExternalStore } from "react"
import { getLocalStorage } from "./getLocalStorage.ts"
import { subscribeToStoredItem } from "./subscribeToStoredItem.ts"

interface StoredJsonOptions<Value> {
  /** Tells this window of a change. */
  readonly event: string
  /** Where there is none, and where it can't be read. */
  readonly nothing: Value
  /** Makes sense of whatever stands there. */
  readonly read: (stored: unknown) => Value
}

/**
 * Values that the browser keeps as JSON, each under a key of its own. One stays the same object as long as its text
 * does, so that whoever draws it isn't drawn again.
 */
export function createStoredJson<Value>({ event, nothing, read }: StoredJsonOptions<Value>) {
  const known = new Map<string, { readonly text: string; readonly value: Value }>()

  const readValue = (key: string | null): Value => {
    const text = key === null ? null : (getLocalStorage()?.getItem(key) ?? null)
    if (key === null || text === null) return nothing
    const last = known.get(key)
    if (last?.text === text) return last.value
    const value = parse(text)
    known.set(key, { text, value })
    return value
  }

  function parse(text: string): Value {
    try {
      return read(JSON.parse(text))
    } catch {
      return nothing
    }
  }

  return {
    read: readValue,
    /** Stays silent where nothing can be stored. */
    write(key: string, value: Value): void {
      try {
        getLocalStorage()?.setItem(key, JSON.stringify(value))
      } catch {
        return
      }
      window.dispatchEvent(new Event(event))
    },
    /** Null for nobody: there is nothing then. */
    useValue(key: string | null): Value {
      const subscribe = useCallback(
        (onChange: () => void) => subscribeToStoredItem({ key: key ?? "", event }, onChange),
        [key]
      )
      return useSyncExternalStore(subscribe, () => readValue(key))
    }
  }
}
