/*
 * Mounts the grid into an empty element and lays charts, drawings, links and comments over it. The
 * mounting hook fills `mountedRef`, which the chart, link and layout hooks share. Events of the
 * grid come in through one listener and become state here: whether it has drawn, which sheet and
 * zoom it shows, and what is selected. That state decides which overlays are rendered and what is
 * read out to those who can't see the cells.
 */
import { useRef, useState } from "react"
import { formatCellReference, type SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { spreadsheetBoundary } from "#shared/desktop/keybindings/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../../base/keybindings/index.ts"
import { ChartOverlay } from "../charts/ChartOverlay.tsx"
import {
  createSpreadsheetChartSelection,
  createSpreadsheetRangeSelection,
  type SpreadsheetSelection
} from "../charts/selections.ts"
import { useChartTitle } from "../charts/useChartTitle.ts"
import { useSpreadsheetCharts } from "../charts/useSpreadsheetCharts.ts"
import { SheetComments } from "../comments/SheetComments.tsx"
import type { WorkbookComments } from "../comments/WorkbookComments.ts"
import { SheetDrawings } from "../drawings/SheetDrawings.tsx"
import { CellLinkOverlay } from "../links/CellLinkOverlay.tsx"
import { useCellLink } from "../links/useCellLink.ts"
import type { OpenLink } from "../links/WorkbookLink.tsx"
import type { MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import { OverlayLayer } from "../overlays/OverlayLayer.tsx"
import { useOverlayLayout } from "../overlays/useOverlayLayout.ts"
import type { LoadedSpreadsheet } from "../reading/loadSpreadsheet.ts"
import type { SpreadsheetAutosave } from "../saving/SpreadsheetAutosave.ts"
import type { SpreadsheetAction } from "./SpreadsheetAction.ts"
import { useMountedSpreadsheet } from "./useMountedSpreadsheet.ts"

interface SpreadsheetGridProps {
  /** The same for all versions of the workbook. */
  readonly id: string
  readonly load: LoadedSpreadsheet
  /**
   * Passed on to the mounting hook. Another object here means another mount of the grid.
   */
  readonly autosave: SpreadsheetAutosave
  readonly isEditable: boolean
  readonly onOpenLink: OpenLink
  readonly comments: WorkbookComments | null
  readonly onSpreadsheetAction: ((action: SpreadsheetAction) => void) | undefined
  readonly onCellEditChange: (isEditing: boolean) => void
}

/** The cells of a workbook, and all that lies over them. */
export function SpreadsheetGrid({
  id,
  load,
  autosave,
  isEditable,
  onOpenLink,
  comments,
  onSpreadsheetAction,
  onCellEditChange
}: SpreadsheetGridProps) {
  const t = useTranslations("Spreadsheet")
  const containerRef = useRef<HTMLDivElement>(null)
  const mountedRef = useRef<MountedSpreadsheet>(null)
  // `refreshLayout` serves both sides: the grid calls it when its layout changes, and an overlay
  // gets it as `onShow`.
  const { registry, refreshLayout } = useOverlayLayout(mountedRef)
  const layout = { registry, onShow: refreshLayout }
  // Holds back charts, drawings and comments until the first drawing. Nothing here sets it back to
  // false.
  const [isDrawn, setDrawn] = useState(false)
  // Empty until the grid first tells its position. Charts are picked by comparing their sheet with
  // this name.
  const [sheetName, setSheetName] = useState("")
  const [zoom, setZoom] = useState(1)
  const { charts, selectedChartId, refreshCharts, followSelection, leaveByArrow, selectChart } =
    useSpreadsheetCharts(load.charts, mountedRef)
  // Undefined while no chart is selected. The comments then get the cell range.
  const selectedChart = charts.find((chart) => chart.id === selectedChartId)
  const getChartTitle = useChartTitle()
  const { cellLink, followCell } = useCellLink(load.links, mountedRef)
  const [range, setRange] = useState<SpreadsheetSelection | null>(null)
  /** Whoever types moves on, and wants nothing in the way. */
  const isByPointerRef = useRef(false)
  // A copy of the ref, taken when the selection changes. The ref alone wouldn't render anything,
  // and setting state at each key or press would render too often. A click sets the ref to true
  // and the selection that follows offers a comment. An arrow key sets it to false, and the next
  // selection offers none.
  const [isByPointer, setByPointer] = useState(false)
  const [selected, setSelected] = useState("")
  // Undefined while a chart is selected, so that a recalculation doesn't replace the chart's title
  // with a cell.
  const selectedCellRef = useRef<SpreadsheetRange>(undefined)
  // Reads the selected cell afresh and puts it into the status line. Without a cell or a mounted
  // grid it leaves the text as it was.
  const sayCell = (): void => {
    if (!selectedCellRef.current || !mountedRef.current) return
    const { startRow, startColumn } = selectedCellRef.current
    const value = mountedRef.current.readCell(startRow, startColumn)
    // The two calls take their arguments in opposite order. For row 4 and column 1 the value comes
    // from `readCell(4, 1)` and the name from `formatCellReference(1, 4)`.
    setSelected(`${formatCellReference(startColumn, startRow)} ${value}`)
  }
  useMountedSpreadsheet({
    id,
    load,
    autosave,
    isEditable,
    containerRef,
    mountedRef,
    listener: {
      onRendered() {
        setDrawn(true)
        refreshCharts()
      },
      onPositionChange(position) {
        setSheetName(position.sheetName)
        setZoom(position.zoom)
      },
      onLayoutChange: refreshLayout,
      // The selection may stay where it is while the value under it changes, so the cell is read
      // out again.
      onContentChange() {
        refreshCharts()
        sayCell()
      },
      onCellEditChange,
      // The order matters at the end: `followSelection` tells whether a chart is selected, the
      // cell ref is set by that answer, and `sayCell` then reads the ref.
      onSelectionChange(change) {
        followCell(change)
        setRange(createSpreadsheetRangeSelection(change) ?? null)
        setByPointer(isByPointerRef.current)
        const chart = followSelection(change)
        // With no range at all this is undefined too, and the last text stays.
        selectedCellRef.current = chart ? undefined : change.ranges[0]
        if (chart) setSelected(getChartTitle(chart))
        else sayCell()
      },
      onSelectionMoveRequest: leaveByArrow,
      // Wrapped because the callback may be undefined, while the listener must have a function.
      onAction: (action) => onSpreadsheetAction?.(action)
    }
  })
  // A selected chart goes before the cell range as the thing to comment on. The pointer and key
  // handlers run in the capture phase, so the ref is set before the event reaches the grid inside.
  return (
    <SivoKeybindingBoundary boundary={spreadsheetBoundary} asChild>
      <div
        role="application"
        aria-label={t("grid")}
        aria-busy={!isDrawn}
        className="relative isolate min-h-0 flex-1 overflow-hidden"
        onPointerDownCapture={() => {
          isByPointerRef.current = true
        }}
        onKeyDownCapture={() => {
          isByPointerRef.current = false
        }}
      >
        {/* The grid is a picture to those who can't see it. */}
        <p role="status" className="sr-only">
          {selected}
        </p>
        <div ref={containerRef} className="absolute inset-0" />
        <OverlayLayer containerRef={containerRef}>
          {charts
            .filter((chart) => isDrawn && chart.sheetName === sheetName)
            .map((chart) => (
              <ChartOverlay
                key={chart.id}
                chart={chart}
                layout={layout}
                zoom={zoom}
                isSelected={chart.id === selectedChartId}
                onSelect={selectChart}
              />
            ))}
          {isDrawn && (
            <SheetDrawings
              {...load}
              sheetName={sheetName}
              layout={layout}
              onOpenLink={onOpenLink}
            />
          )}
          {cellLink && <CellLinkOverlay link={cellLink} layout={layout} onOpen={onOpenLink} />}
          {isDrawn && comments && (
            <SheetComments
              comments={comments}
              sheetName={sheetName}
              selection={selectedChart ? createSpreadsheetChartSelection(selectedChart) : range}
              isOffered={isByPointer}
              layout={layout}
              containerRef={containerRef}
            />
          )}
        </OverlayLayer>
      </div>
    </SivoKeybindingBoundary>
  )
}
