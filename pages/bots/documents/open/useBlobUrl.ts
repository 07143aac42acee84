import { useCallback, useRef, useSyncExternalStore } from "react"

/** An address of the page's own for a file, for as long as it is shown. Null until there is one. */
export function useBlobUrl(blob: Blob | null): string | null {
  const url = useRef<string | null>(null)
  const hold = useCallback(
    (onChange: () => void) => {
      url.current = blob && URL.createObjectURL(blob)
      onChange()
      return () => {
        if (url.current !== null) URL.revokeObjectURL(url.current)
        url.current = null
      }
    },
    [blob]
  )
  return useSyncExternalStore(hold, () => url.current)
}
