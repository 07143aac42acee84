import { useEffect } from "react"
import { prefetchExportWorker } from "../saving/exportUniverEditsInWorker.ts"

/** Has the script of the worker at hand before the first save. */
export function usePrefetchUniverExportWorker(isEnabled: boolean): void {
  useEffect(() => {
    if (!isEnabled) return undefined
    const fetching = new AbortController()
    void prefetchExportWorker(fetching.signal)
    return () => fetching.abort()
  }, [isEnabled])
}
