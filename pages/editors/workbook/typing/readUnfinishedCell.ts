import {
  CellValueType,
  DOCS_NORMAL_EDITOR_UNIT_ID_KEY,
  type DocumentDataModel,
  type ICellData,
  type IDocumentData,
  IUniverInstanceService,
  type IStyleData,
  UniverInstanceType
} from "@univerjs/core"
import {
  IEditorBridgeService,
  type ISetNumfmtMutationParams,
  SetNumfmtMutation,
  SetRangeValuesCommand,
  SheetInterceptorService
} from "@univerjs/preset-sheets-core"
import { getCellType, getCellValue } from "@univerjs/sheets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { getGridService } from "../univer/renderUnit.ts"

/** A cell in which somebody is writing, as it would be if that ended now. */
export interface UnfinishedCell {
  readonly sheetName: string
  readonly row: number
  readonly column: number
  readonly data: ICellData
  readonly style: IStyleData | null
}

/** Null when nobody writes, or nothing yet. A grid says so only at the end, and many people quit before. */
export function readUnfinishedCell(workbook: FWorkbook): UnfinishedCell | null {
  const bridge = getGridService(workbook, IEditorBridgeService)
  const place = bridge.getEditLocation()
  if (!place || !bridge.isVisible().visible || !bridge.getEditorDirty()) return null
  const { sheetId, row, column } = place
  const worksheet = workbook.getWorkbook().getSheetBySheetId(sheetId)
  const written = getGridService(workbook, IUniverInstanceService)
    .getUnit<DocumentDataModel>(DOCS_NORMAL_EDITOR_UNIT_ID_KEY, UniverInstanceType.UNIVER_DOC)
    ?.getSnapshot()
  if (!worksheet || !written?.body) return null
  const before = worksheet.getCellRaw(row, column) ?? {}
  const typed = { ...before, ...toCell(written, written.body.dataStream) }
  const interceptors = getGridService(workbook, SheetInterceptorService)
  const cell = interceptors.onWriteCell(workbook.getWorkbook(), worksheet, row, column, typed)
  // The format of a date comes with the command. Unless it is asked for, it goes with the next one, to any cell.
  const { redos } = interceptors.onCommandExecute({
    id: SetRangeValuesCommand.id,
    params: { unitId: workbook.getId(), subUnitId: sheetId }
  })
  if (!cell) return null
  const format = redos.find(({ id }) => id === SetNumfmtMutation.id)
  const { refMap = {} } = (format?.params ?? {}) as Partial<ISetNumfmtMutationParams>
  const [n] = Object.values(refMap)
  const styles = workbook.getWorkbook().getStyles()
  const t = getCellType(styles, cell, before)
  return {
    sheetName: worksheet.getName(),
    row,
    column,
    data: { ...cell, t, v: getCellValue(t, cell) },
    style: { ...styles.getStyleByCell(before), ...styles.getStyleByCell(cell), ...(n && { n }) }
  }
}

/** What the grid would take the text for. It finds numbers and dates itself. */
function toCell(written: IDocumentData, dataStream: string): ICellData {
  const text = dataStream.replace(/\r\n$/, "")
  const nothing = { f: null, si: null, p: null, v: null, t: undefined }
  if (/^=./s.test(text)) return { ...nothing, f: text }
  if (text.startsWith("'")) return { ...nothing, v: text.slice(1), t: CellValueType.FORCE_STRING }
  if (text.includes("\r")) return { ...nothing, p: structuredClone(written) }
  return { ...nothing, v: text === "" ? null : text }
}
