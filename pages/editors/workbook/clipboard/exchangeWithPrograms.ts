import { CellValueType, type Worksheet } from "@univerjs/core"
import { ISheetClipboardService, PREDEFINED_HOOK_NAME_PASTE } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../grid/disposables.ts"
import { getGridService } from "../grid/renderUnit.ts"
import type { FormulaLanguage } from "../typing/readFormula.ts"
import {
  type CopiedContents,
  type MarkedCells,
  markCopiedCells,
  unmarkCell
} from "./copiedCells.ts"

/** Before the grid makes cells of what it has read. */
const FIRST = -1
/** How LibreOffice calls English. */
const ENGLISH = 1033

/** Numbers come and go with all their digits and their formats, and not only as cells show them. */
export function exchangeWithPrograms(
  api: FUniver,
  locale: string,
  formulas: FormulaLanguage
): Disposable {
  const clipboard = getGridService(api, ISheetClipboardService)
  let cells: MarkedCells = new Map()
  const mark = (contents: CopiedContents): CopiedContents => {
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
  return clipboard.addClipboardHook({
    id: "numbers-of-programs",
    priority: FIRST,
    onPasteCells(_from, _to, pasted) {
      pasted.forValue((row, column, cell) => {
        const unmarked = unmarkCell(cell, cells)
        if (unmarked) pasted.setValue(row, column, unmarked)
      })
      return { redos: [], undos: [] }
    },
    onBeforeCopy() {
      sheet = api.getActiveWorkbook()?.getActiveSheet().getSheet()
    },
    onCopyCellStyle(row, column) {
      const cell = sheet?.getCellRaw(row, column)
      if (typeof cell?.v !== "number" || cell.t === CellValueType.BOOLEAN) return null
      const pattern = sheet?.getComposedCellStyle(row, column).n?.pattern ?? ""
      return {
        sdval: String(cell.v),
        sdnum: `${ENGLISH};0;${pattern.replaceAll("&", "&amp;").replaceAll('"', "&quot;")}`
      }
    }
  })
}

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
