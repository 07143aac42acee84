/*
 * Schedules the repositioning of everything registered over the grid. Scroll, resize and callers
 * of the returned function all end in one animation frame, which asks the grid for a fresh
 * resolver and hands it to the registry.
 */
import { type RefObject, useCallback, useEffect, useRef, useState } from "react"
import { createSpreadsheetOverlayLayoutRegistry } from "./layoutRegistry.ts"
import type { RangeRectResolver } from "./rangeRectResolver.ts"

interface Grid {
  getRangeRectResolver(): RangeRectResolver | null
}

/** Keeps what lies over the grid in its place. All that happens before the next frame moves it once. */
export function useOverlayLayout(gridRef: RefObject<Grid | null>) {
  const [registry] = useState(createSpreadsheetOverlayLayoutRegistry)
  const frameRef = useRef<number>(undefined)
  const refreshLayout = useCallback((): void => {
    // A frame already on its way covers later calls too, as it reads the grid only when it runs.
    if (frameRef.current !== undefined || registry.isEmpty()) return
    frameRef.current = requestAnimationFrame(() => {
      // Cleared first, so that a call made during the refresh can book another frame.
      frameRef.current = undefined
      const resolver = gridRef.current?.getRangeRectResolver()
      if (resolver) registry.refreshLayout(resolver)
    })
  }, [gridRef, registry])
  useEffect(() => {
    // Whatever scrolls may move the grid.
    document.addEventListener("scroll", refreshLayout, { capture: true, passive: true })
    window.addEventListener("resize", refreshLayout)
    return () => {
      document.removeEventListener("scroll", refreshLayout, { capture: true })
      window.removeEventListener("resize", refreshLayout)
      if (frameRef.current !== undefined) cancelAnimationFrame(frameRef.current)
      frameRef.current = undefined
    }
  }, [refreshLayout])
  return { registry, refreshLayout }
}
