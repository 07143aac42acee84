/*
 * Ties one element to the place of a drawing. While mounted, it has a measuring function in the
 * registry, which is given a resolver and answers with the element and its style, or with a null
 * style where the anchor has no rectangle.
 */
import { type RefObject, useLayoutEffect, useRef } from "react"
import type { SpreadsheetDrawingAnchor } from "#engines/spreadsheet/index.ts"
import { drawingAnchorInsets } from "./anchorInsets.ts"
import type { OverlayLayoutRegistry } from "./layoutRegistry.ts"
import { getGridClippedDrawingStyle } from "./overlayStyles.ts"

export interface DrawingLayout {
  readonly registry: OverlayLayoutRegistry
  /** It wants its place. */
  readonly onShow: () => void
}

/** Keeps an element where a drawing of the file lies. It is to be hidden until then. */
export function useDrawingLayout(
  anchor: SpreadsheetDrawingAnchor,
  { registry, onShow }: DrawingLayout,
  rotation = 0
): RefObject<HTMLDivElement | null> {
  const elementRef = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const leave = registry.registerLayoutMeasure((getRangeRect) => {
      const element = elementRef.current
      if (!element) return null
      const rect = getRangeRect(anchor, { insets: drawingAnchorInsets(anchor), rotation })
      return { element, style: rect && getGridClippedDrawingStyle(rect) }
    })
    // Registering comes first, since useOverlayLayout skips a refresh while the registry is empty.
    onShow()
    return leave
  }, [anchor, onShow, registry, rotation])
  return elementRef
}
