/*
 * Shows the address of a cell's link on a button and hands the URL to `onOpen` on a click. React
 * renders the element hidden and without a place; its position comes from a measure registered
 * with the layout registry, which works it out from the cell's rectangle.
 */
import { useLayoutEffect, useRef } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import type { DrawingLayout } from "../overlays/useDrawingLayout.ts"
import type { SelectedCellLink } from "./useCellLink.ts"
import type { OpenLink } from "./WorkbookLink.tsx"

interface CellLinkOverlayProps {
  readonly link: SelectedCellLink
  readonly layout: DrawingLayout
  readonly onOpen: OpenLink
}

/** Below the selected cell: where it leads, and the way there. */
export function CellLinkOverlay({
  link: { cell, url },
  layout: { registry, onShow },
  onOpen
}: CellLinkOverlayProps) {
  const elementRef = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const leave = registry.registerLayoutMeasure((getRangeRect) => {
      const element = elementRef.current
      if (!element) return null
      const rect = getRangeRect(cell)
      // The top edge is the cell's bottom: a cell at top 100 with height 20 gives 120. Without a
      // rectangle the style is passed on empty.
      return { element, style: rect && { left: rect.left, top: rect.top + rect.height } }
    })
    // Comes after the registration, so that a layout started by it can already find this measure.
    onShow()
    return leave
  }, [cell, onShow, registry])
  return (
    <div
      ref={elementRef}
      className="pointer-events-auto absolute max-w-80 p-1"
      style={{ zIndex: ABOVE_DRAWINGS, display: "none" }}
    >
      <SivoButton variant="secondary" size="sm" title={url.href} onClick={() => onOpen(url)}>
        <span className="truncate">{url.href}</span>
      </SivoButton>
    </div>
  )
}

/** A file has fewer. */
const ABOVE_DRAWINGS = 1_000_000
