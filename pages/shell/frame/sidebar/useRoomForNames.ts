import { useCallback, useLayoutEffect, useRef, useState, type RefCallback } from "react"

/** The last name may end where the row does: only the space behind it is cut then. */
const SPACE_BEHIND_NAME = 7

/**
 * For a row that gets `data-tight` while it can't show all of its names. How long those are hangs on the
 * language, and how wide the row is on whoever drags the sidebar.
 */
export function useRoomForNames(): { readonly row: RefCallback<HTMLElement>; isTight: boolean } {
  const element = useRef<HTMLElement>(null)
  const [isTight, setIsTight] = useState(false)
  const measure = useCallback(() => {
    if (element.current) setIsTight(markTightness(element.current))
  }, [])
  // Each time, since any name may have changed.
  useLayoutEffect(measure)
  const row = useCallback(
    (shown: HTMLElement | null) => {
      element.current = shown
      if (!shown) return undefined
      const sizes = new ResizeObserver(measure)
      sizes.observe(shown)
      return () => {
        sizes.disconnect()
        element.current = null
      }
    },
    [measure]
  )
  return { row, isTight }
}

function markTightness(row: HTMLElement): boolean {
  delete row.dataset["tight"]
  const isTight = row.scrollWidth > row.clientWidth + SPACE_BEHIND_NAME
  if (isTight) row.dataset["tight"] = ""
  return isTight
}
