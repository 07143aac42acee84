import { LifecycleStages } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import { SheetsSelectionsService } from "@univerjs/sheets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { merge } from "rxjs"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import type { Disposable } from "../univer/disposables.ts"
import { getGridService, getRenderUnit } from "../univer/renderUnit.ts"

/** Tells when somebody begins to write in a cell, with each letter, and when it ends. */
export function subscribeToUniverCellEditChanges({
  api,
  onCellEditChange
}: {
  readonly api: FUniver
  readonly onCellEditChange: (isEditing: boolean) => void
}): Disposable {
  const started = api.addEvent(api.Event.SheetEditStarted, () => onCellEditChange(true))
  const changed = api.addEvent(api.Event.SheetEditChanging, () => onCellEditChange(true))
  const ended = api.addEvent(api.Event.SheetEditEnded, () => onCellEditChange(false))
  return {
    dispose() {
      started.dispose()
      changed.dispose()
      ended.dispose()
    }
  }
}

export interface SelectionChange {
  readonly ranges: readonly SpreadsheetRange[]
  readonly sheetName: string
}

/** Tells of each selection, also of those that the grid is given, such as by the box with the cell's name. */
export function subscribeToUniverSelectionChanges({
  onLayoutChange,
  onSelectionChange,
  workbook
}: {
  readonly onLayoutChange: () => void
  readonly onSelectionChange: (change: SelectionChange) => void
  readonly workbook: FWorkbook
}): Disposable {
  const { selectionMoveEnd$, selectionSet$ } = getGridService(workbook, SheetsSelectionsService)
  const subscription = merge(selectionMoveEnd$, selectionSet$).subscribe((selections) => {
    onLayoutChange()
    onSelectionChange({
      ranges: selections?.map(({ range }) => range) ?? [],
      sheetName: workbook.getActiveSheet().getSheetName()
    })
  })
  return { dispose: () => subscription.unsubscribe() }
}

/** Calls back once the grid has drawn, and maybe more than once. */
export function subscribeToUniverRendered({
  api,
  onRendered
}: {
  readonly api: FUniver
  readonly onRendered: () => void
}): Disposable {
  if (api.getCurrentLifecycleStage() >= LifecycleStages.Rendered) onRendered()
  return api.addEvent(api.Event.LifeCycleChanged, ({ stage }) => {
    if (stage >= LifecycleStages.Rendered) onRendered()
  })
}

/** The grid takes the size of its element some time after that has changed. */
export function subscribeToUniverResizes({
  onLayoutChange,
  workbook
}: {
  readonly onLayoutChange: () => void
  readonly workbook: FWorkbook
}): Disposable | null {
  const changes = getRenderUnit(workbook)?.engine.onTransformChange$
  const subscription = changes?.subscribeEvent(() => onLayoutChange())
  return subscription ? { dispose: () => subscription.unsubscribe() } : null
}
