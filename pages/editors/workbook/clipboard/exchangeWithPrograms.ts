import {
  CellValueType,
  type ICellData,
  type IDocumentData,
  DateSystem,
  isFormulaString,
  type IStyleData,
  isTextFormat,
  numfmt,
  ObjectMatrix,
  type Worksheet
} from "@univerjs/core"
import {
  InsertColMutation,
  InsertRowMutation,
  ISheetClipboardService,
  PREDEFINED_HOOK_NAME_PASTE,
  SetRangeValuesMutation
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { FormulaReader } from "../typing/readFormula.ts"
import type { Disposable } from "../univer/disposables.ts"
import { getNumberFormat } from "../univer/getNumberFormat.ts"
import { getGridService } from "../univer/renderUnit.ts"
import {
  type CopiedContents,
  isPlainText,
  type MarkedCells,
  markCopiedCells,
  unmarkCell
} from "./copiedCells.ts"
import { withOwnLook } from "./withOwnLook.ts"

/** Before the grid makes cells of what it has read. */
const FIRST = -1
/** After it has taken each text with "=" for a formula. */
const LAST = 1000
/** How LibreOffice calls English. */
const ENGLISH = 1033

/** Numbers come and go with all their digits and their formats, and not only as cells show them. */
export function exchangeWithPrograms(
  api: FUniver,
  locale: string,
  formulas: FormulaReader
): Disposable {
  const clipboard = getGridService(api, ISheetClipboardService)
  let cells: MarkedCells = new Map()
  let isPlain = false
  const mark = (contents: CopiedContents): CopiedContents => {
    isPlain = isPlainText(contents)
    const marked = markCopiedCells(contents, locale, formulas)
    ;({ cells } = marked)
    return marked
  }
  // The grid asks nobody between the clipboard and its own reading.
  const pasteItem = clipboard.paste.bind(clipboard)
  clipboard.paste = async (item, type, target) => {
    const marked = await markItem(item, mark)
    // A text without a look is all value. Only when it is asked for everything does the grid part it into cells.
    const isValue =
      type === PREDEFINED_HOOK_NAME_PASTE.SPECIAL_PASTE_VALUE && !marked.types.includes("text/html")
    return await pasteItem(marked, isValue ? undefined : type, target)
  }
  const pasteContents = clipboard.legacyPaste.bind(clipboard)
  clipboard.legacyPaste = (html, text, ...place) => {
    const marked = mark({ html, text })
    return pasteContents(marked.html, marked.text, ...place)
  }

  let sheet: Worksheet | undefined
  const numbers = clipboard.addClipboardHook({
    id: "numbers-of-programs",
    priority: FIRST,
    onPasteRows({ range, ...place }) {
      makeRoom(api, place, range)
      return { redos: [], undos: [] }
    },
    onPasteCells(from, { subUnitId, range }, pasted) {
      const target = api.getActiveWorkbook()?.getSheetBySheetId(subUnitId)?.getSheet()
      const formats = range.cols.map((column) => target?.getColumnStyle(column)?.n)
      pasted.forValue((row, column, cell) => {
        const unmarked = unmarkCell(cell, cells)
        const n = formats[column]
        if (target && isPlain && !from) {
          const place = [range.rows[row]!, range.cols[column]!] as const
          const own = withOwnLook(unmarked ?? cell, target, ...place)
          pasted.setValue(row, column, countFromOwnStart(api, own))
        } else if (unmarked) pasted.setValue(row, column, countFromOwnStart(api, unmarked))
        else if (!from && !cell.p && isTextFormat(n?.pattern)) {
          // The grid asks the cell alone, and would make a number of 01067.
          pasted.setValue(row, column, { ...cell, s: { n, ...(cell.s as IStyleData | null) } })
        } else if (cell.p && target) {
          const shown = target.getComposedCellStyle(range.rows[row]!, range.cols[column]!)
          pasted.setValue(row, column, { ...cell, p: withFont(cell.p, shown) })
        }
      })
      return { redos: [], undos: [] }
    },
    onBeforeCopy() {
      sheet = api.getActiveWorkbook()?.getActiveSheet().getSheet()
    },
    onCopyCellStyle(row, column) {
      const cell = sheet?.getCellRaw(row, column)
      if (!sheet || typeof cell?.v !== "number" || cell.t === CellValueType.BOOLEAN) return null
      const pattern = getNumberFormat(sheet, row, column)?.pattern ?? ""
      return {
        sdval: String(cell.v + daysSince1900(api, pattern)),
        sdnum: `${ENGLISH};0;${pattern.replaceAll("&", "&amp;").replaceAll('"', "&quot;")}`
      }
    }
  })
  const texts = clipboard.addClipboardHook({
    id: "texts-of-programs",
    priority: LAST,
    onPasteCells(_from, { unitId, subUnitId, range }, pasted) {
      const cellValue = new ObjectMatrix<ICellData>()
      pasted.forValue((row, column, { v, t }) => {
        if (t !== CellValueType.STRING || !isFormulaString(v)) return
        const text = { v, t, f: null, si: null }
        cellValue.setValue(range.rows[row]!, range.cols[column]!, text)
      })
      const params = { unitId, subUnitId, cellValue: cellValue.getMatrix() }
      const redos = cellValue.getSizeOf() > 0 ? [{ id: SetRangeValuesMutation.id, params }] : []
      return { redos, undos: [] }
    }
  })
  return {
    dispose() {
      numbers.dispose()
      texts.dispose()
    }
  }
}

const DAYS_TO_1904 = 1462
/** Texts, characters after a backslash, and what stands in brackets. */
const FIXED = /"[^"]*"|\\.|\[[^\]]*\]/g

/** In the clipboard, all programs count days from 1900. Some workbooks begin four years later. */
function daysSince1900(api: FUniver, pattern: string): number {
  const isLater = api.getActiveWorkbook()?.getWorkbook().getDateSystem() === DateSystem.Date1904
  const isDay = numfmt.isDateFormat(pattern) && /[dy]/i.test(pattern.replaceAll(FIXED, ""))
  return isLater && isDay ? DAYS_TO_1904 : 0
}

function countFromOwnStart(api: FUniver, cell: ICellData): ICellData {
  const pattern = typeof cell.s === "object" ? cell.s?.n?.pattern : undefined
  return typeof cell.v === "number" && pattern
    ? { ...cell, v: cell.v - daysSince1900(api, pattern) }
    : cell
}

/**
 * The grid grows for what is pasted, and would shrink again before it takes back what had been in those cells: nobody
 * would hear that they are empty, and the file would keep them.
 */
function makeRoom(
  api: FUniver,
  place: { readonly unitId: string; readonly subUnitId: string },
  { rows, cols }: { readonly rows: readonly number[]; readonly cols: readonly number[] }
): void {
  const sheet = api.getActiveWorkbook()?.getSheetBySheetId(place.subUnitId)
  if (!sheet) return
  const end = { row: sheet.getMaxRows(), column: sheet.getMaxColumns() }
  const last = { row: rows.at(-1) ?? 0, column: cols.at(-1) ?? 0 }
  if (last.row >= end.row) {
    const range = { startRow: end.row, endRow: last.row, startColumn: 0, endColumn: end.column - 1 }
    api.syncExecuteCommand(InsertRowMutation.id, { ...place, range })
  }
  if (last.column >= end.column) {
    const endRow = sheet.getMaxRows() - 1
    const range = { startRow: 0, endRow, startColumn: end.column, endColumn: last.column }
    api.syncExecuteCommand(InsertColMutation.id, { ...place, range })
  }
}

/** Without it, a text of several lines is drawn in a font of its own. */
const withFont = (text: IDocumentData, { ff, fs }: IStyleData): IDocumentData => ({
  ...text,
  documentStyle: {
    ...text.documentStyle,
    textStyle: { ...(ff && { ff }), ...(fs && { fs }), ...text.documentStyle.textStyle }
  }
})

async function markItem(
  item: ClipboardItem,
  mark: (contents: CopiedContents) => CopiedContents
): Promise<ClipboardItem> {
  const read = async (type: string): Promise<string | undefined> =>
    item.types.includes(type) ? await (await item.getType(type)).text() : undefined
  const { html, text } = mark({ html: await read("text/html"), text: await read("text/plain") })
  const marked = new Map(
    Object.entries({ "text/html": html, "text/plain": text }).flatMap(([type, content]) =>
      content ? [[type, new Blob([content], { type })] as const] : []
    )
  )
  const others = item.types.filter((type) => type !== "text/html" && type !== "text/plain")
  return {
    presentationStyle: item.presentationStyle,
    types: [...marked.keys(), ...others],
    getType: async (type) => marked.get(type) ?? (await item.getType(type))
  }
}
