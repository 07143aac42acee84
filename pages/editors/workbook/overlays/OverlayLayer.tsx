import { type ReactNode, type RefObject, useEffect, useRef } from "react"

interface OverlayLayerProps {
  /** What the grid was drawn into. */
  readonly containerRef: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** Lies over the cells and below the grid's menus, which count their levels from 10 on. The wheel scrolls the cells wherever it turns. */
export function OverlayLayer({ containerRef, children }: OverlayLayerProps) {
  const layerRef = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const layer = layerRef.current!
    const handOn = (event: WheelEvent): void => {
      const canvas = containerRef.current?.querySelector('canvas[id^="univer-sheet"]')
      if (canvas?.dispatchEvent(new WheelEvent(event.type, event)) === false) event.preventDefault()
    }
    layer.addEventListener("wheel", handOn, { passive: false })
    return () => layer.removeEventListener("wheel", handOn)
  }, [containerRef])
  return (
    // The grid's cells are at 8, and what somebody writes in them at 10.
    <div ref={layerRef} className="pointer-events-none absolute inset-0 z-9 overflow-hidden">
      {children}
    </div>
  )
}
