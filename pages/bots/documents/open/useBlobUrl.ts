import { useCallback, useRef, useSyncExternalStore } from "react"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"

/** What a file holds. */
export type BlobContent =
  | { readonly kind: "base64"; readonly base64: string }
  | { readonly kind: "text"; readonly text: string }

/** An address of the page's own for a file, for as long as it is shown. Null until there is one. */
export function useBlobUrl(content: BlobContent | null, mimeType: string): string | null {
  const url = useRef<string | null>(null)
  const kind = content?.kind
  const value = content?.kind === "base64" ? content.base64 : content?.text
  const hold = useCallback(
    (onChange: () => void) => {
      if (value !== undefined) {
        const bytes = kind === "base64" ? base64ToBytes(value) : value
        url.current = URL.createObjectURL(new Blob([bytes], { type: mimeType }))
        onChange()
      }
      return () => {
        if (url.current !== null) URL.revokeObjectURL(url.current)
        url.current = null
      }
    },
    [kind, value, mimeType]
  )
  return useSyncExternalStore(hold, () => url.current)
}
