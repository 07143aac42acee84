import { useEffect, useLayoutEffect, useRef, type RefObject } from "react"
import type { ScrollPosition } from "./scrollPosition.ts"
import { useSivoStableCallback } from "./useSivoStableCallback.ts"

export interface KeptScroll {
  readonly initialPosition: ScrollPosition | undefined
  /** More is still being drawn: the last place may not be there yet. */
  readonly isGrowing?: boolean
  readonly onChange: ((position: ScrollPosition) => void) | undefined
}

/** Brings somebody back to where they were, and tells where they are. It goes on what scrolls, around one child. */
export function useKeptScroll({
  initialPosition,
  isGrowing = false,
  onChange
}: KeptScroll): RefObject<HTMLDivElement | null> {
  const box = useRef<HTMLDivElement>(null)
  const sought = useRef(initialPosition)
  const tell = useSivoStableCallback((position: ScrollPosition) => onChange?.(position))
  const seek = useSivoStableCallback(() => {
    const { current: position } = sought
    if (!position) return
    const element = box.current!
    element.scrollTo({ ...position, behavior: "instant" })
    if (!isGrowing || Math.abs(element.scrollTop - position.top) < 1) sought.current = undefined
  })

  useLayoutEffect(seek, [seek])
  useEffect(() => {
    const element = box.current!
    // Whoever scrolls meanwhile has found another place.
    const stopSeeking = () => (sought.current = undefined)
    const ownMoves = ["wheel", "pointerdown", "keydown"] as const
    const scroll = () => {
      if (!sought.current) tell({ top: element.scrollTop, left: element.scrollLeft })
    }
    const sizes = new ResizeObserver(seek)
    sizes.observe(element.firstElementChild!)
    for (const move of ownMoves) element.addEventListener(move, stopSeeking, { passive: true })
    element.addEventListener("scroll", scroll, { passive: true })
    return () => {
      sizes.disconnect()
      for (const move of ownMoves) element.removeEventListener(move, stopSeeking)
      element.removeEventListener("scroll", scroll)
    }
  }, [seek, tell])
  return box
}
