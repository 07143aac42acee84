import { useMemo } from "react"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"
import { useBlobSource } from "../kit/useBlobSource.ts"

/** Feeds a video or audio element from memory. The result goes on the element. */
export function useMediaSource(base64: string, mimeType: string) {
  const blob = useMemo(
    () => new Blob([base64ToBytes(base64)], { type: mimeType }),
    [base64, mimeType]
  )
  return useBlobSource(blob)
}
