import { useLayoutEffect, useRef, useState, type RefObject } from "react"

/** The last name may end where the row does: only the space behind it is cut then. */
const SPACE_BEHIND_NAME = 7

/**
 * For a row of tabs that gets `data-tight` while it can't show all of its names. How long those are hangs
 * on the language and the text size, and how wide the row is on whoever drags the sidebar.
 */
export function useRoomForNames(): {
  readonly row: RefObject<HTMLDivElement | null>
  readonly isTight: boolean
} {
  const row = useRef<HTMLDivElement>(null)
  const [isTight, setIsTight] = useState(false)
  // Each time, since any name may have changed.
  useLayoutEffect(() => {
    const element = row.current
    if (!element) return undefined
    const measure = (): void => setIsTight(markTightness(element))
    measure()
    const sizes = new ResizeObserver(measure)
    sizes.observe(element)
    // The chosen tab keeps its name, so that only the size of the text changes its own.
    const chosen = element.querySelector("[aria-selected=true]")
    if (chosen) sizes.observe(chosen)
    return () => sizes.disconnect()
  })
  return { row, isTight }
}

function markTightness(row: HTMLElement): boolean {
  delete row.dataset["tight"]
  const isTight = row.scrollWidth > row.clientWidth + SPACE_BEHIND_NAME
  if (isTight) row.dataset["tight"] = ""
  return isTight
}
