import { type RefObject, useCallback, useRef, useState } from "react"
import {
  type ArrowDirection,
  getCellAfterSpreadsheetChartArrow,
  resolveSpreadsheetChartFormulas,
  type SpreadsheetChart,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import type { SelectionChange } from "../grid/events.ts"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import { findSpreadsheetChartAtSelection } from "./selections.ts"

interface ReachedChart {
  readonly chart: SpreadsheetChart
  /** From which the keys came to it. */
  readonly cell: SpreadsheetRange
}

/** The charts of a workbook with what its cells hold now, and the one that is selected. */
export function useSpreadsheetCharts(
  read: readonly SpreadsheetChart[],
  mountedRef: RefObject<MountedSpreadsheet | null>
) {
  const [shown, setShown] = useState({ read, charts: read })
  // Those of another workbook have nothing to do with this one.
  const charts = shown.read === read ? shown.charts : read
  const [selectedId, setSelectedId] = useState<string | null>(null)
  const reachedRef = useRef<ReachedChart | null>(null)
  const refreshRef = useRef({ revision: 0, isScheduled: false })

  const refresh = useSivoStableCallback(async (revision: number): Promise<void> => {
    const mounted = mountedRef.current
    if (!mounted || charts.length === 0) return
    try {
      const resolved = await resolveSpreadsheetChartFormulas(charts, mounted.resolveChartFormula)
      if (revision !== refreshRef.current.revision || mounted !== mountedRef.current) return
      if (resolved.charts.some((chart, place) => chart !== charts[place])) {
        setShown({ read, charts: resolved.charts })
      }
    } catch (error) {
      logFailure("Spreadsheet charts can't be refreshed", error)
    }
  })
  /** Many changes in one turn lead to one refresh. */
  const refreshCharts = useCallback((): void => {
    const state = refreshRef.current
    state.revision++
    if (state.isScheduled) return
    state.isScheduled = true
    queueMicrotask(() => {
      state.isScheduled = false
      void refresh(state.revision)
    })
  }, [refresh])

  /** Gives the chart on which the selection has come to lie. */
  const followSelection = useSivoStableCallback((change: SelectionChange) => {
    // A selected chart is selected instead of cells.
    if (change.ranges.length === 0) return undefined
    const chart = findSpreadsheetChartAtSelection(change, charts)
    const [cell] = change.ranges
    reachedRef.current = chart && cell ? { chart, cell } : null
    setSelectedId(chart?.id ?? null)
    return chart
  })
  /** True when the keys have led past the chart, or can't. */
  const leaveByArrow = useCallback(
    (direction: ArrowDirection): boolean => {
      const reached = reachedRef.current
      if (!reached) return false
      const { sheetName } = reached.chart
      const next = getCellAfterSpreadsheetChartArrow(reached.chart, reached.cell, direction)
      return !next || (mountedRef.current?.setActiveCell(sheetName, next) ?? false)
    },
    [mountedRef]
  )
  const selectChart = useCallback(
    (chart: SpreadsheetChart): void => {
      mountedRef.current?.clearSelection()
      reachedRef.current = null
      setSelectedId(chart.id)
    },
    [mountedRef]
  )
  return {
    charts,
    selectedChartId: selectedId,
    refreshCharts,
    followSelection,
    leaveByArrow,
    selectChart
  }
}
