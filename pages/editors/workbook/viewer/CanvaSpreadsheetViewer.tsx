import { type ReactNode, useEffect, useRef, useState } from "react"
import {
  formatCellReference,
  getManualChangeActions,
  type SpreadsheetManualEdit,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { spreadsheetBoundary } from "#shared/desktop/keybindings/index.ts"
import {
  copyTextToClipboard,
  SivoAlert,
  SivoButton,
  SivoLoaderCentered,
  useIsDark,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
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
import { getSpreadsheetCellContentFromUniverCellData } from "../conversion/univerCells.ts"
import { SheetDrawings } from "../drawings/SheetDrawings.tsx"
import type { SelectionChange } from "../grid/events.ts"
import type { GridTheme } from "../grid/theme.ts"
import { waitForContainerLayout } from "../grid/waitForContainerLayout.ts"
import { CellLinkOverlay } from "../links/CellLinkOverlay.tsx"
import { useCellLink } from "../links/useCellLink.ts"
import type { OpenLink } from "../links/WorkbookLink.tsx"
import {
  type GridPosition,
  type MountedSpreadsheet,
  mountSpreadsheet
} from "../mount/mountSpreadsheet.ts"
import { OverlayLayer } from "../overlays/OverlayLayer.tsx"
import { useOverlayLayout } from "../overlays/useOverlayLayout.ts"
import type { SpreadsheetAutosave } from "../saving/SpreadsheetAutosave.ts"
import { lastPositions } from "./lastPositions.ts"
import type { SpreadsheetLoad } from "./loadSpreadsheet.ts"
import { toRefusalMessage } from "./refusalMessages.ts"
import type { SpreadsheetFile } from "./SpreadsheetFile.ts"
import { useBlockedEdit } from "./useBlockedEdit.ts"
import { useImportWarning } from "./useImportWarning.ts"
import { usePrefetchUniverExportWorker } from "./usePrefetchUniverExportWorker.ts"
import { useSpreadsheetLoad } from "./useSpreadsheetLoad.ts"
import {
  type SpreadsheetSaving,
  useSpreadsheetWorkbookAutosave
} from "./useSpreadsheetWorkbookAutosave.ts"

export type SpreadsheetAction =
  | SpreadsheetManualEdit
  | {
      readonly action: "tab_switched"
      readonly previous_sheet_name: string
      readonly sheet_name: string
    }

export interface SpreadsheetViewerProps {
  readonly file: SpreadsheetFile
  /** Null where nothing can be changed. */
  readonly saving: SpreadsheetSaving | null
  readonly onOpenLink: OpenLink
  /** Null where nobody can be asked for anything. */
  readonly comments: WorkbookComments | null
  /** Whether the viewer may say what it can't show or save. */
  readonly showToasts: boolean
  /** Hears where and how somebody works, and never what they write. */
  readonly onSpreadsheetAction?: (action: SpreadsheetAction) => void
  /** Stands below the reason when a workbook can't be shown. */
  readonly otherWays: ReactNode
}

/** A workbook as its author knows it, to work in. */
export function CanvaSpreadsheetViewer({
  file,
  saving,
  onOpenLink,
  comments,
  showToasts,
  onSpreadsheetAction,
  otherWays
}: SpreadsheetViewerProps) {
  const t = useTranslations("Spreadsheet")
  const { autosave, shown, isRestoring, dropped, setWriting } = useSpreadsheetWorkbookAutosave(
    file,
    saving,
    showToasts
  )
  const load = useSpreadsheetLoad(shown)
  useImportWarning(load, showToasts)
  usePrefetchUniverExportWorker(saving !== null && load?.status === "loaded")
  if (!shown || !load) return <SivoLoaderCentered />
  if (load.status === "refused") {
    return (
      <div className="m-auto flex max-w-full flex-col items-center gap-3 p-4">
        <p role="alert" className="text-ui-sm">
          {toRefusalMessage(t, load.reason)}
        </p>
        {otherWays}
      </div>
    )
  }
  return (
    <>
      {dropped !== "" && (
        <SivoAlert status="warning" title={t("dropped.title")} className="m-2">
          <p>{t("dropped.description")}</p>
          <pre className="my-2 max-h-32 overflow-auto text-ui-xs select-text">{dropped}</pre>
          <div className="flex gap-2">
            <SivoButton
              variant="secondary"
              size="sm"
              onClick={() => void copyTextToClipboard(dropped)}
            >
              {t("dropped.copy")}
            </SivoButton>
            <SivoButton variant="ghost" size="sm" onClick={autosave.forgetDropped}>
              {t("dropped.close")}
            </SivoButton>
          </div>
        </SivoAlert>
      )}
      <div className="relative flex min-h-0 flex-1 flex-col">
        {/* What was typed now would belong to no workbook. */}
        <div inert={isRestoring} className="flex min-h-0 flex-1 flex-col">
          <SpreadsheetGrid
            id={shown.canvaId}
            load={load}
            autosave={autosave}
            isEditable={saving !== null}
            onOpenLink={onOpenLink}
            comments={comments}
            onSpreadsheetAction={onSpreadsheetAction}
            onCellEditChange={setWriting}
          />
        </div>
        {isRestoring && (
          <p
            role="status"
            className="absolute inset-x-0 top-1/2 mx-auto w-fit rounded-full bg-overlay px-3 py-1 text-ui-sm shadow-control"
          >
            {t("restoring")}
          </p>
        )}
      </div>
    </>
  )
}

const readTheme = (container: Element, isDark: boolean): GridTheme => ({
  isDark,
  cornerColor: getComputedStyle(container).backgroundColor
})

interface SpreadsheetGridProps extends Pick<SpreadsheetViewerProps, "comments"> {
  readonly onSpreadsheetAction: SpreadsheetViewerProps["onSpreadsheetAction"] | undefined
  /** The same for all versions of the workbook. */
  readonly id: string
  readonly load: Extract<SpreadsheetLoad, { status: "loaded" }>
  readonly autosave: SpreadsheetAutosave
  readonly isEditable: boolean
  readonly onOpenLink: OpenLink
  readonly onCellEditChange: (isEditing: boolean) => void
}

function SpreadsheetGrid({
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
  const isDark = useIsDark()
  const containerRef = useRef<HTMLDivElement>(null)
  const mountedRef = useRef<MountedSpreadsheet>(null)
  const { registry, refreshLayout } = useOverlayLayout(mountedRef)
  const [sheetName, setSheetName] = useState("")
  const [zoom, setZoom] = useState(1)
  const { charts, selectedChartId, refreshCharts, followSelection, leaveByArrow, selectChart } =
    useSpreadsheetCharts(load.charts, mountedRef)
  const { cellLink, followCell } = useCellLink(load.links, mountedRef)
  const layout = { registry, onShow: refreshLayout }
  const [isDrawn, setDrawn] = useState(false)
  const [selected, setSelected] = useState("")
  const [range, setRange] = useState<SpreadsheetSelection | null>(null)
  /** Whoever types moves on, and wants nothing in the way. */
  const isByPointerRef = useRef(false)
  const [isByPointer, setByPointer] = useState(false)
  const selectedChart = charts.find(({ id }) => id === selectedChartId)
  const isEditableNow = useSivoStableCallback(() => isEditable)
  const getChartTitle = useSivoStableCallback(useChartTitle())
  const tellCellEdit = useSivoStableCallback(onCellEditChange)
  const tellAction = useSivoStableCallback((action: SpreadsheetAction) =>
    onSpreadsheetAction?.(action)
  )
  const tellBlocked = useBlockedEdit(isEditable)
  const isDarkNow = useSivoStableCallback(() => isDark)
  useEffect(() => {
    if (containerRef.current) mountedRef.current?.setTheme(readTheme(containerRef.current, isDark))
  }, [isDark])
  useEffect(() => {
    const container = containerRef.current
    if (!container) return undefined
    let mounted: MountedSpreadsheet | undefined
    let shownSheet = ""
    const showPosition = (position: GridPosition): void => {
      if (shownSheet !== "" && shownSheet !== position.sheetName) {
        tellAction({
          action: "tab_switched",
          previous_sheet_name: shownSheet,
          sheet_name: position.sheetName
        })
      }
      shownSheet = position.sheetName
      setSheetName(position.sheetName)
      setZoom(position.zoom)
    }
    let isCurrent = true
    /** Before it has drawn, the grid isn't where it was left. */
    let isPlaced = false
    let isReverting = false
    /** The file can't hold the edit: it alone is taken back, once the grid is done with it. */
    const revert = (reason: string): void => {
      if (isReverting) return
      isReverting = true
      queueMicrotask(() => {
        mounted?.undo()
        isReverting = false
        autosave.reportRejected(reason)
      })
    }
    let selectedCell: SpreadsheetRange | undefined
    const sayCell = (): void => {
      if (!selectedCell || !mounted) return
      const { startRow, startColumn } = selectedCell
      const value = mounted.readCell(startRow, startColumn)
      setSelected(`${formatCellReference(startColumn, startRow)} ${value}`)
    }
    const onSelectionChange = (change: SelectionChange): void => {
      followCell(change)
      setRange(createSpreadsheetRangeSelection(change) ?? null)
      setByPointer(isByPointerRef.current)
      const chart = followSelection(change)
      selectedCell = chart ? undefined : change.ranges[0]
      if (chart) setSelected(getChartTitle(chart))
      else sayCell()
    }
    const mount = async (): Promise<void> => {
      await waitForContainerLayout(container)
      if (!isCurrent) return
      mounted = mountSpreadsheet({
        ...load,
        container,
        ...readTheme(container, isDarkNow()),
        position: lastPositions.get(id),
        listener: {
          isEditable: isEditableNow,
          getEditEvidence: autosave.getEditEvidence,
          onRendered() {
            isPlaced = true
            setDrawn(true)
            refreshCharts()
          },
          onLayoutChange() {
            if (mounted) showPosition(mounted.getPosition())
            refreshLayout()
          },
          onCellEditChange(isEditing) {
            tellCellEdit(isEditing)
            autosave.keepSoon()
          },
          onSelectionChange,
          onSelectionMoveRequest: leaveByArrow,
          onBlockedEdit: tellBlocked,
          onCalculated(changes) {
            refreshCharts()
            sayCell()
            autosave.recordResults(changes)
          },
          onWorkbookChange(changes) {
            refreshCharts()
            sayCell()
            try {
              autosave.record(changes)
            } catch (error) {
              if (!(error instanceof RangeError)) throw error
              revert("edit-too-large")
            }
          },
          onWorkbookChangeRejected: revert,
          onManualChange(changes) {
            const actions = getManualChangeActions(changes, (name) => {
              const sheet = mounted?.patchSource.getWorksheet(name)
              return (row, column) =>
                getSpreadsheetCellContentFromUniverCellData(sheet?.getCellData(row, column))
            })
            for (const action of actions) tellAction(action)
          }
        }
      })
      mountedRef.current = mounted
      showPosition(mounted.getPosition())
      autosave.attach(mounted)
    }
    void mount()
    return () => {
      isCurrent = false
      mountedRef.current = null
      if (!mounted) return
      const leaving = mounted
      leaving.endCellEdit()
      if (isPlaced) lastPositions.set(id, leaving.getPosition())
      if (isPlaced && !container.isConnected) {
        void autosave.leave().finally(() => leaving.dispose())
        return
      }
      // Another grid takes its place.
      autosave.detach()
      leaving.dispose()
    }
  }, [
    autosave,
    followCell,
    followSelection,
    getChartTitle,
    id,
    isDarkNow,
    isEditableNow,
    leaveByArrow,
    load,
    refreshCharts,
    refreshLayout,
    tellAction,
    tellBlocked,
    tellCellEdit
  ])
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
