import type { RangeRectResolver } from "./rangeRectResolver.ts"

const SPREADSHEET_OVERLAY_LAYOUT_STYLE_KEYS = [
  "display",
  "left",
  "top",
  "width",
  "height",
  "transform",
  "clipPath"
] as const

/** Numbers are pixels. What is absent is taken away. */
export type OverlayLayoutStyle = {
  readonly [Key in (typeof SPREADSHEET_OVERLAY_LAYOUT_STYLE_KEYS)[number]]?: number | string
}

interface OverlayMeasurement {
  readonly element: HTMLElement
  /** Null hides it. */
  readonly style: OverlayLayoutStyle | null
}

/** Nothing leaves an overlay as it is. */
export type OverlayMeasure = (getSelectionRect: RangeRectResolver) => OverlayMeasurement | null

export interface OverlayLayoutRegistry {
  refreshLayout(getSelectionRect: RangeRectResolver): void
  /** The answer takes it out again. */
  registerLayoutMeasure(measure: OverlayMeasure): () => void
  isEmpty(): boolean
}

/** All that lies over the grid. Everything is measured before anything is moved, or the page would lay out each anew. */
export function createSpreadsheetOverlayLayoutRegistry(): OverlayLayoutRegistry {
  const measures = new Set<OverlayMeasure>()
  return {
    refreshLayout(getSelectionRect) {
      const measurements = Array.from(measures, (measure) => measure(getSelectionRect))
      for (const measurement of measurements) {
        if (measurement) applySpreadsheetOverlayLayoutMeasurement(measurement)
      }
    },
    registerLayoutMeasure(measure) {
      measures.add(measure)
      return () => {
        measures.delete(measure)
      }
    },
    isEmpty: () => measures.size === 0
  }
}

const applySpreadsheetOverlayLayoutMeasurement = ({ element, style }: OverlayMeasurement): void =>
  applySpreadsheetOverlayLayoutStyle(element, style)

export function applySpreadsheetOverlayLayoutStyle(
  { style: own }: HTMLElement,
  style: OverlayLayoutStyle | null
): void {
  if (!style) {
    if (own.display !== "none") own.display = "none"
    return
  }
  for (const key of SPREADSHEET_OVERLAY_LAYOUT_STYLE_KEYS) {
    const value = style[key] ?? ""
    const text = typeof value === "number" ? `${value}px` : value
    if (own[key] !== text) own[key] = text
  }
}
