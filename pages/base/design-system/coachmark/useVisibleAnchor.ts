import { useEffect, useState, type RefObject } from "react"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"

export interface CoachmarkAnchor {
  readonly anchorRef?: RefObject<Element | null> | undefined
  /** Finds the anchor where there is no reference to it. */
  readonly anchorSelector?: string | undefined
  /** Called when the anchor becomes visible. */
  readonly shown?: (() => void) | undefined
  /** Called when the anchor goes away, or was not there to begin with. */
  readonly unavailable?: (() => void) | undefined
}

/** The anchor while it has a box on the page. */
export function useVisibleAnchor({
  anchorRef,
  anchorSelector,
  shown,
  unavailable
}: CoachmarkAnchor): Element | null {
  const [anchor, setAnchor] = useState<Element | null>(null)
  const report = useSivoStableCallback((isVisible: boolean) =>
    isVisible ? shown?.() : unavailable?.()
  )
  useEffect(() => {
    let observed: Element | null = null
    let wasVisible: boolean | undefined
    const observer = new ResizeObserver(measure)
    function measure() {
      const found = anchorRef
        ? anchorRef.current
        : document.querySelector(anchorSelector ?? ":not(*)")
      if (found !== observed) {
        observer.disconnect()
        if (found) observer.observe(found)
        observed = found
      }
      const box = found?.getBoundingClientRect()
      const isVisible = box !== undefined && box.width > 0 && box.height > 0
      setAnchor(isVisible ? found : null)
      if (isVisible !== wasVisible) report(isVisible)
      wasVisible = isVisible
    }
    measure()
    window.addEventListener("resize", measure)
    return () => {
      observer.disconnect()
      window.removeEventListener("resize", measure)
    }
  }, [anchorRef, anchorSelector, report])
  return anchor
}
