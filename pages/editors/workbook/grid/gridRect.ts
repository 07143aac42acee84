/*
 * Turns the live state of the grid into numbers that overlays can be placed by. The main grid's
 * rectangle comes in window pixels and is moved into the container's own. The resolver is then
 * built on it, together with frozen panes, zoom, scroll offsets and scrollbars. All these are read
 * once, when the resolver is created, so after scrolling or zooming a new one is needed.
 */
import { SHEET_VIEWPORT_KEY, SheetSkeletonManagerService } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { Rect } from "../overlays/placedRect.ts"
import {
  createSpreadsheetRangeRectResolver,
  type RangeRectResolver
} from "../overlays/rangeRectResolver.ts"
import { getRenderUnit } from "../univer/renderUnit.ts"

interface GridPlace {
  /** What overlays are placed in. */
  readonly container: HTMLElement
  readonly workbook: FWorkbook & { getMainGridClientRect?(): Rect | null }
}

/** The cells that scroll, in pixels from the container's corner. */
export function getUniverMainGridRect({ container, workbook }: GridPlace): Rect | null {
  if (!workbook.getMainGridClientRect) {
    throw new Error(
      "The engine patch that provides the main grid client rectangle is required for spreadsheet overlays."
    )
  }
  const rect = workbook.getMainGridClientRect()
  if (!rect) return null
  const { left, top } = container.getBoundingClientRect()
  // Both rectangles are measured from the window: a grid at 300 in a container at 280 gets a left
  // of 20. Width and height stay as they are.
  return { ...rect, left: rect.left - left, top: rect.top - top }
}

/** Where ranges of the active sheet lie at the moment. Null before the grid has drawn. */
export function createUniverRangeRectResolver(place: GridPlace): RangeRectResolver | null {
  const unit = getRenderUnit(place.workbook)
  const skeleton = unit?.with(SheetSkeletonManagerService).getCurrentSkeleton()
  // Asked only once there is a skeleton, so before that the answer is null, even where the method
  // that the error speaks of is absent.
  const mainGridRect = skeleton ? getUniverMainGridRect(place) : null
  if (!unit || !skeleton || !mainGridRect) return null
  const { xSplit, ySplit, startRow, startColumn } = place.workbook.getActiveSheet().getFreeze()
  const view = unit.scene.getViewport(SHEET_VIEWPORT_KEY.VIEW_MAIN)
  const { scaleX, scaleY } = unit.scene.getAncestorScale()
  // They lie over the cells, and nothing may lie over them.
  const bars = view?.getScrollBar()
  // A grid 800 wide with a track of 14 leaves 786. Without a scrollbar nothing is taken off.
  const width = mainGridRect.width - (bars?.verticalScrollTrack?.width ?? 0)
  const height = mainGridRect.height - (bars?.horizonScrollTrack?.height ?? 0)
  // A freeze start below zero counts as zero.
  return createSpreadsheetRangeRectResolver({
    freeze: {
      columns: { count: xSplit, scrollStart: Math.max(0, startColumn) },
      rows: { count: ySplit, scrollStart: Math.max(0, startRow) }
    },
    getCellWithCoordByIndex: (row, column) =>
      skeleton.getCellWithCoordByIndex(row, column, false) ?? null,
    mainGridRect: { ...mainGridRect, width, height },
    scaleX,
    scaleY,
    scrollX: view?.viewportScrollX ?? 0,
    scrollY: view?.viewportScrollY ?? 0
  })
}
