import { useCallback } from "react"

/** Gives what an element shows its address, for as long as the element shows it. */
export function useBlobSource(
  blob: Blob
): (element: HTMLImageElement | HTMLMediaElement | null) => (() => void) | undefined {
  return useCallback(
    (element) => {
      if (!element) return undefined
      const url = URL.createObjectURL(blob)
      element.src = url
      return () => {
        element.removeAttribute("src")
        URL.revokeObjectURL(url)
      }
    },
    [blob]
  )
}
