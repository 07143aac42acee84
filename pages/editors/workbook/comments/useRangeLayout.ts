/*
 * Binds one element to a range of cells: it registers a measuring function with the layout
 * registry and hands back the ref to put on that element. When measured, it asks for the range's
 * rectangle and returns the element together with its style, without writing to the element
 * itself.
 */
import { type RefObject, useLayoutEffect, useRef } from "react"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { OverlayLayoutStyle } from "../overlays/layoutRegistry.ts"
import type { PlacedRect } from "../overlays/placedRect.ts"
import type { RangeRectResolver } from "../overlays/rangeRectResolver.ts"
import type { DrawingLayout } from "../overlays/useDrawingLayout.ts"

/** Keeps an element at some cells, as far as they are seen. It is to be hidden until then. */
export function useRangeLayout<Element extends HTMLElement = HTMLDivElement>(
  range: SpreadsheetRange,
  { registry, onShow }: DrawingLayout,
  toStyle: (rect: PlacedRect, getRangeRect: RangeRectResolver) => OverlayLayoutStyle
): RefObject<Element | null> {
  const elementRef = useRef<Element>(null)
  const place = useSivoStableCallback(toStyle)
  useLayoutEffect(() => {
    // The effect depends on the range by identity, so a caller that builds a new range object on
    // each render registers anew each time.
    const leave = registry.registerLayoutMeasure((getRangeRect) => {
      const element = elementRef.current
      if (!element) return null
      const rect = getRangeRect(range)
      return { element, style: rect && place(rect, getRangeRect) }
    })
    // Comes after registering, so that a layout started by this call already finds the new
    // measure.
    onShow()
    return leave
  }, [onShow, place, range, registry])
  return elementRef
}
