import {
  FormulaExecutedStateType,
  SetFormulaDataMutation,
  SetTriggerFormulaCalculationStartMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { createUniverDisposables, type Disposable } from "../../univer/disposables.ts"

const LONGEST_WAIT_MS = 2000

/** How far formulas have followed what people edit: a worker computes them, and takes its time. */
export interface GridFormulas {
  /** Whether there is any formula to follow an edit. */
  readonly hasAny: () => boolean
  /** `onBegin` hears that they begin to follow all edits until then, `onEnd` that they have. */
  readonly watch: (onBegin: () => void, onEnd: () => void) => void
  /** Lets them follow what an earlier grid has edited. By the names of the sheets. */
  readonly computeAfter: (edited: Readonly<Record<string, SpreadsheetRange>>) => void
  /** Settles when they have followed the last edit, or take too long. */
  readonly waitForResults: () => Promise<void>
}

export function createGridFormulas(api: FUniver, workbook: FWorkbook): GridFormulas {
  const formulas = api.getFormula()
  const trigger = (params: object): void =>
    void api.syncExecuteCommand(SetTriggerFormulaCalculationStartMutation.id, params)
  const onceComputed = (onEnd: () => void): Disposable =>
    formulas.calculationEnd((state) => {
      // One that was stopped begins anew.
      if (state !== FormulaExecutedStateType.STOP_EXECUTION) onEnd()
    })
  let hasAny = false
  let isKnown = false
  api.addEvent(api.Event.CommandExecuted, ({ id }) => {
    if (id === SetFormulaDataMutation.id) isKnown = hasAny
  })
  return {
    hasAny() {
      if (!isKnown) hasAny = holdsFormula(workbook)
      isKnown = true
      return hasAny
    },
    watch(onBegin, onEnd) {
      formulas.calculationStart(onBegin)
      onceComputed(onEnd)
    },
    computeAfter(edited) {
      const unitId = workbook.getId()
      const dirtyRanges = Object.entries(edited).flatMap(([name, range]) => {
        const sheetId = workbook.getSheetByName(name)?.getSheetId()
        return sheetId === undefined ? [] : [{ unitId, sheetId, range }]
      })
      trigger({ dirtyRanges })
    },
    async waitForResults() {
      const { promise, resolve } = Promise.withResolvers<void>()
      const disposables = createUniverDisposables()
      const timer = setTimeout(resolve, LONGEST_WAIT_MS)
      // The next calculation takes in all edits that still wait. Without any it is empty, and ends at once.
      disposables.add(formulas.calculationStart(() => disposables.add(onceComputed(resolve))))
      trigger({})
      await promise
      clearTimeout(timer)
      disposables.dispose()
    }
  }
}

function holdsFormula(workbook: FWorkbook): boolean {
  let isFound = false
  for (const sheet of workbook.getSheets()) {
    sheet
      .getSheet()
      .getCellMatrix()
      .forValue((_row, _column, cell) => {
        isFound ||= Boolean(cell?.f || cell?.si)
        return !isFound
      })
    if (isFound) break
  }
  return isFound
}
