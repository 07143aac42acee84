/*
 * Turns formulas from the person's language into English at two moments: during the typing and
 * when the edit ends. While somebody types, semicolons between arguments become a blank and a
 * comma in the insert command itself, and a flag remembers this until the next edit starts. At the
 * end, the interceptor reads the formula with the help of that flag and hands on either an English
 * formula or a text.
 */
import {
  CellValueType,
  type DocumentDataModel,
  type ICellData,
  IUniverInstanceService,
  UniverInstanceType
} from "@univerjs/core"
import {
  AFTER_CELL_EDIT,
  type IInsertTextCommandParams,
  InsertTextCommand,
  SheetInterceptorService
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"
import {
  type FormulaReader,
  readFormula,
  separateByCommas,
  separateBySemicolons
} from "./readFormula.ts"
import { withResultFormat } from "./withResultFormat.ts"

/** People write formulas as their language does. The grid and the file have them in English. */
export function readTypedFormulas(api: FUniver, reader: FormulaReader, locale: string): Disposable {
  const editors = getGridService(api, IUniverInstanceService)
  let hasSemicolons = false
  const subscriptions = [
    api.addEvent(api.Event.SheetEditStarted, () => void (hasSemicolons = false)),
    api.addEvent(api.Event.BeforeCommandExecute, ({ id, params }) => {
      if (id !== InsertTextCommand.id) return
      const { unitId, range, body } = params as IInsertTextCommandParams
      const typed = body.dataStream
      if (!typed.includes(";")) return
      const editor = editors.getUnit<DocumentDataModel>(unitId, UniverInstanceType.UNIVER_DOC)
      // Only what stands before the insertion tells whether a quote is still open, in which case
      // the semicolon belongs to a text.
      const before = editor?.getBody()?.dataStream.slice(0, range.startOffset) ?? ""
      const separated = separateByCommas(before, typed)
      if (separated === typed) return
      hasSemicolons = true
      body.dataStream = separated
      // One semicolon becomes two characters, so each run of styled text has to end that much
      // later.
      for (const run of body.textRuns ?? []) run.ed += separated.length - typed.length
    })
  ]
  const { writeCellInterceptor } = getGridService(api, SheetInterceptorService)
  const stopReading = writeCellInterceptor.intercept(AFTER_CELL_EDIT, {
    handler(cell, place, next) {
      const { worksheet, row, col } = place
      if (!cell?.f) return next(cell && readTruth(cell, reader))
      // The cell still has its old formula here, whose numbers must not be read a second time.
      const before = api
        .getActiveWorkbook()
        ?.getSheetBySheetId(worksheet.getSheetId())
        ?.getRange(row, col)
        .getFormula()
      // What was pasted into the editor has its semicolons still.
      const text = separateByCommas("", cell.f)
      const isSeparated = hasSemicolons || text !== cell.f
      const f = reader.nameColumns(
        readFormula({ text, before, hasSemicolons: isSeparated }, reader),
        { sheetId: worksheet.getSheetId(), row, column: col }
      )
      // An unchanged formula goes on as it is, without a check or a new format.
      if (f === before) return next({ ...cell, f })
      if (reader.isWhole(f)) return next(withResultFormat({ ...cell, f }, place, locale))
      // "=D1+ ,2" becomes "=D1+;2" again, so that people see what they wrote.
      const typed = isSeparated ? separateBySemicolons(text) : text
      // The forced type keeps the grid from taking the text for a formula or a number.
      return next({ ...cell, f: null, v: typed, t: CellValueType.FORCE_STRING })
    }
  })
  return {
    dispose() {
      stopReading()
      for (const subscription of subscriptions) subscription.dispose()
    }
  }
}

/** The grid knows "true" and "false" in English. */
function readTruth(cell: ICellData, { functionNames }: FormulaReader): ICellData {
  // A cell that has a type already, such as a forced text, keeps its word. Otherwise "wahr"
  // becomes "TRUE".
  const name = cell.t ? undefined : functionNames[String(cell.v).trim().toUpperCase()]
  return name === "TRUE" || name === "FALSE" ? { ...cell, v: name } : cell
}
