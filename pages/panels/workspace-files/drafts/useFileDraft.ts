import { useCallback, useSyncExternalStore } from "react"
import type { FileDraft } from "./FileDraft.ts"
import type { FileDraftStore } from "./FileDrafts.ts"

/** The draft of one file, while there is one. */
export function useFileDraft(store: FileDraftStore, key: string): FileDraft | undefined {
  return useDraftStore(store, key, store.get)
}

/** Anything that the store knows of a file. It changes with the draft, and with each save. */
export function useDraftStore<Value>(
  store: FileDraftStore,
  key: string,
  read: (key: string) => Value
): Value {
  const subscribe = useCallback(
    (listener: () => void) => store.subscribe(key, listener),
    [store, key]
  )
  return useSyncExternalStore(subscribe, () => read(key))
}
