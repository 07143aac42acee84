import { watchForWake } from "./watchForWake.ts"

export interface SavesByItself {
  /** Puts what is unsaved where it outlives the page. */
  readonly keepUnsaved: () => void
  readonly flush: () => unknown
}

/**
 * Saves when the user turns elsewhere or the page may be about to end, and when the connection or the
 * machine comes back. Gives the function that ends it.
 */
export function watchForSaving(draft: SavesByItself): () => void {
  const flush = (): void => void draft.flush()
  const leave = (): void => {
    draft.keepUnsaved()
    flush()
  }
  addEventListener("pagehide", leave)
  document.addEventListener("visibilitychange", leave)
  addEventListener("blur", flush)
  addEventListener("online", flush)
  addEventListener("offline", flush)
  const stopWatching = watchForWake(flush)
  return () => {
    removeEventListener("pagehide", leave)
    document.removeEventListener("visibilitychange", leave)
    removeEventListener("blur", flush)
    removeEventListener("online", flush)
    removeEventListener("offline", flush)
    stopWatching()
  }
}
