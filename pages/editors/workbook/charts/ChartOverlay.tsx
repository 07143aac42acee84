/*
 * Lays the preview of a chart over the grid and selects the chart when it is pressed or focused.
 * The element starts with `display: none` and gets no position here; both are left to
 * `useDrawingLayout`, which works through the ref from the chart's anchor and the layout.
 */
import type { SpreadsheetChart } from "#engines/spreadsheet/index.ts"
import { cn } from "../../../base/design-system/index.ts"
import { type DrawingLayout, useDrawingLayout } from "../overlays/useDrawingLayout.ts"
import { SpreadsheetChartPreview } from "./SpreadsheetChartPreview.tsx"
import { useChartTitle } from "./useChartTitle.ts"

interface ChartOverlayProps {
  readonly chart: SpreadsheetChart
  readonly layout: DrawingLayout
  readonly zoom: number
  readonly isSelected: boolean
  /**
   * One press can call this twice, for the pointer and for the focus that follows, so selecting
   * the same chart again must do no harm.
   */
  readonly onSelect: (chart: SpreadsheetChart) => void
}

/** A chart over its cells. */
export function ChartOverlay({ chart, layout, zoom, isSelected, onSelect }: ChartOverlayProps) {
  const elementRef = useDrawingLayout(chart.anchor, layout)
  const getTitle = useChartTitle()
  return (
    <div
      ref={elementRef}
      role="group"
      aria-label={getTitle(chart)}
      aria-current={isSelected || undefined}
      onPointerDown={() => onSelect(chart)}
      onFocus={() => onSelect(chart)}
      className={cn(
        "pointer-events-auto absolute origin-top-left",
        isSelected && "rounded-control outline-2 -outline-offset-2 outline-focus"
      )}
      style={{ zIndex: chart.zIndex, display: "none" }}
    >
      <SpreadsheetChartPreview chart={chart} zoom={zoom} />
    </div>
  )
}
