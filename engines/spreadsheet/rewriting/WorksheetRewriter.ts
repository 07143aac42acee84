/*
 * Follows one scan of a worksheet and turns a save's intent into byte replacements. The calls to
 * open, text and close must come in document order, because the open section, row, cell and
 * formula are kept as state. Rows and cells to be written wait in sorted queues: when the scan
 * reaches a later place, those before it are inserted there, and what is left goes in at the
 * closing tag. Replacements are collected in ascending order without overlap, as applying them
 * demands. One instance serves one scan, since its queues only run down.
 */
import { setXmlTagAttributes, XlsxRefusalError } from "../../office-files/index.ts"
import {
  formatCellReference,
  formatRangeReference,
  parseRangeReference
} from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { CellFormatEdits } from "../formats/CellFormatEdits.ts"
import { ooxmlFormulaKind } from "../formulas/classifyOoxmlFormula.ts"
import { shiftFormula } from "../formulas/shiftFormula.ts"
import { cellKey } from "../snapshot/WorksheetSnapshot.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import { CELL_ROW } from "../xml/readNumber.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"
import type { ByteReplacement } from "./applyByteReplacements.ts"
import type { CellIntent, RowIntent, WorksheetIntent } from "./WorksheetIntent.ts"
import { type CellWriting, writeCellContent, writeResult } from "./writeCell.ts"
import { type WrittenColumns, writeColumns } from "./writeColumns.ts"

/** In which order the format wants the children of a worksheet, as far as they are written here. */
const ORDER = [
  "sheetPr",
  "dimension",
  "sheetViews",
  "sheetFormatPr",
  "cols",
  "sheetData",
  "sheetCalcPr",
  "sheetProtection",
  "protectedRanges",
  "scenarios",
  "autoFilter",
  "sortState",
  "dataConsolidate",
  "customSheetViews",
  "mergeCells"
]

export interface WorksheetWriting {
  readonly sheetName: string
  readonly bytes: Uint8Array
  readonly intent: WorksheetIntent
  readonly getDynamicArrayIndex: () => number
  /** The place of the format that a cell has after these edits. */
  readonly formatFor: (formatId: number, edits: CellFormatEdits) => number
}

interface OpenCell {
  readonly row: number
  readonly column: number
  readonly start: number
  readonly tagEnd: number
  readonly isEmpty: boolean
  readonly formatId: number | undefined
  readonly intent: CellIntent | undefined
  /** Of the formula's element. */
  formulaStart?: number
  formulaEnd?: number
  /** What stands in its place: the cell that it was shared from is replaced. */
  ownFormula?: string
}

interface OpenSharedFormula {
  readonly index: number
  text: string
}

/**
 * What is known so far of a shared formula, with at most one of the two set. Neither is set right
 * after a master that is kept.
 */
interface SharedFormula {
  /** The cell that it stands in, where the save replaces that. */
  readonly ownedMaster?: ReplacedMaster
  /** A cell that reads it there and is kept. */
  readonly unownedMember?: string
}

interface ReplacedMaster {
  readonly row: number
  readonly column: number
  readonly formula: string
}

/** Finds what has to change in the bytes of a worksheet. Everything else keeps its own. */
export class WorksheetRewriter implements XmlScanHandler {
  readonly replacements: ByteReplacement[] = []
  readonly #sheetName: string
  readonly #bytes: Uint8Array
  readonly #intent: WorksheetIntent
  readonly #formatFor: WorksheetWriting["formatFor"]
  readonly #writing: CellWriting
  readonly #decoder = new TextDecoder()

  #namespaceUri = ""
  #prefix = ""
  /** The element directly below the root that is open. */
  #section = ""
  readonly #seen = new Set<string>()
  readonly #columns: WrittenColumns[] = []
  readonly #columnFormats: { min: number; max: number; formatId: number }[] = []
  #columnsStart = 0
  #mergesStart = 0
  readonly #merges: { readonly range: SpreadsheetRange | undefined; readonly xml: string }[] = []

  /** From 0. */
  #row = -1
  #column = -1
  #rowFormatId: number | undefined
  /**
   * Held apart from the format in use, because writing missing rows ahead of this one resets that.
   */
  #writtenRowFormatId: number | undefined
  #rowStart = 0
  #rowTagEnd = 0
  /** Without a number, a row is where its first cell is. */
  #isRowPlaced = false
  /** In their order; those before the next one are written. */
  readonly #pendingRows: readonly number[]
  #nextPendingRow = 0
  #pendingCells: readonly number[] = []
  #insertsInRow = false
  #currentCell: OpenCell | undefined
  #currentSharedFormula: OpenSharedFormula | undefined
  /** By their index in the file. */
  readonly #sharedFormulas = new Map<number, SharedFormula>()

  constructor({ sheetName, bytes, intent, getDynamicArrayIndex, formatFor }: WorksheetWriting) {
    this.#sheetName = sheetName
    this.#bytes = bytes
    this.#intent = intent
    this.#formatFor = formatFor
    this.#writing = { prefix: "", getDynamicArrayIndex }
    // A row can have new cells, new attributes or both; the set names it once. The numeric sort
    // lets a single index run through them beside the scan.
    this.#pendingRows = Array.from(
      new Set([...intent.cells.keys(), ...intent.rows.keys()])
    ).toSorted((one, other) => one - other)
  }

  open(scan: XmlScan): void {
    const { depth, localName } = scan
    // The root settles the namespace and prefix for the whole sheet. In x:worksheet the prefix is
    // x: and each element written later needs it to land in the same namespace.
    if (depth === 1) {
      this.#namespaceUri = scan.namespaceUri
      this.#prefix = scan.name.slice(0, scan.name.length - localName.length)
      Object.assign(this.#writing, { prefix: this.#prefix })
      return
    }
    // Elements of other namespaces may carry the same local names, so they are passed over before
    // any name is compared.
    if (scan.namespaceUri !== this.#namespaceUri) return
    if (depth === 2) this.#openSection(scan)
    else if (this.#section === "sheetData") this.#openData(scan)
    else if (depth === 3) this.#openRecord(scan)
  }

  text(scan: XmlScan): void {
    if (this.#currentSharedFormula) this.#currentSharedFormula.text += scan.text()
  }

  close(scan: XmlScan): void {
    if (scan.namespaceUri !== this.#namespaceUri) return
    const { depth, localName } = scan
    if (depth === 5 && this.#currentCell && localName === "f") this.#closeFormula(scan)
    else if (depth === 4 && this.#currentCell) this.#closeCell(scan)
    else if (depth === 3 && this.#section === "sheetData") this.#closeRow(scan)
    else if (depth === 2) this.#closeSection(scan)
    else if (depth === 1) this.#addSections("", scan.start)
  }

  #write(start: number, end: number, xml: string): void {
    this.replacements.push({ start, end, xml })
  }

  #read(start: number, end: number): string {
    return this.#decoder.decode(this.#bytes.subarray(start, end))
  }

  #openSection(scan: XmlScan): void {
    this.#section = scan.localName
    // Cells that were written already have taken the look of their column.
    if (this.#section === "cols" && this.#seen.has("sheetData")) {
      throw new XlsxRefusalError(
        "unsupported_source",
        `Worksheet columns must precede sheet data: ${this.#sheetName}.`
      )
    }
    // Missing sections go in before this one is marked as seen, and ahead of its own replacements,
    // which keeps both in the order of their places.
    this.#addSections(scan.localName, scan.start)
    this.#seen.add(scan.localName)
    if (this.#section === "dimension") this.#widenDimension(scan)
    else if (this.#section === "cols") this.#columnsStart = scan.start
    else if (this.#section === "mergeCells") this.#mergesStart = scan.start
  }

  /** It names the cells that the sheet uses. */
  #widenDimension(scan: XmlScan): void {
    const used = parseRangeReference(scan.attribute("ref") ?? "")
    if (!used) return
    const range = { ...used }
    for (const [row, cells] of this.#intent.cells) {
      for (const [column, { content, result }] of cells) {
        // Clearing or formatting a cell doesn't widen the range. It doesn't shrink either: a used
        // B2:C4 with content in E1 becomes B1:E4.
        if (!content && !result) continue
        range.startRow = Math.min(range.startRow, row)
        range.endRow = Math.max(range.endRow, row)
        range.startColumn = Math.min(range.startColumn, column)
        range.endColumn = Math.max(range.endColumn, column)
      }
    }
    const ref = formatRangeReference(range)
    if (ref === formatRangeReference(used)) return
    const tag = this.#read(scan.start, scan.end)
    this.#write(scan.start, scan.end, setXmlTagAttributes(tag, { ref }))
  }

  /** Sections that the sheet lacks, before the first one that comes later. */
  #addSections(next: string, at: number): void {
    const { showGridLines, columns, addedMerges } = this.#intent
    // A name that isn't in the list counts as later than all 15 in it. So before pageMargins, a
    // missing mergeCells at place 14 is below 15 and gets written.
    const nextPlace = ORDER.includes(next) ? ORDER.indexOf(next) : ORDER.length
    const prefix = this.#prefix
    const add = (name: string, isNeeded: boolean, write: () => string): void => {
      if (!isNeeded || this.#seen.has(name) || ORDER.indexOf(name) >= nextPlace) return
      this.#seen.add(name)
      this.#write(at, at, `<${prefix}${name}>${write()}</${prefix}${name}>`)
    }
    // These calls follow the format's order, since several may insert at the same place and come
    // out in the order they are made.
    add(
      "sheetViews",
      showGridLines !== undefined,
      () => `<${prefix}sheetView showGridLines="${Number(showGridLines)}" workbookViewId="0"/>`
    )
    add("cols", columns.size > 0, () => writeColumns([], columns, prefix))
    add("sheetData", this.#pendingRows.length > 0, () => this.#writePendingRows(Infinity))
    add("mergeCells", addedMerges.length > 0, () => this.#writeMerges(addedMerges))
  }

  #writeMerges(ranges: readonly SpreadsheetRange[]): string {
    return ranges
      .map((range) => `<${this.#prefix}mergeCell ref="${formatRangeReference(range)}"/>`)
      .join("")
  }

  #openRecord(scan: XmlScan): void {
    const { showGridLines } = this.#intent
    if (this.#section === "sheetViews" && scan.localName === "sheetView") {
      if (showGridLines === undefined) return
      const tag = this.#read(scan.start, scan.end)
      // Shown is what the format assumes where the attribute is absent, so only hidden needs a
      // value.
      const changed = setXmlTagAttributes(tag, { showGridLines: showGridLines ? null : 0 })
      this.#write(scan.start, scan.end, changed)
    } else if (this.#section === "cols" && scan.localName === "col") {
      const min = scan.wholeAttribute("min") ?? 1
      const max = scan.wholeAttribute("max") ?? min
      const formatId = scan.wholeAttribute("style")
      this.#columns.push({ min, max, xml: this.#read(scan.start, scan.end) })
      if (formatId) this.#columnFormats.push({ min, max, formatId })
    } else if (this.#section === "mergeCells" && scan.localName === "mergeCell") {
      const range = parseRangeReference(scan.attribute("ref") ?? "")
      this.#merges.push({ range, xml: this.#read(scan.start, scan.end) })
    }
  }

  #closeSection(scan: XmlScan): void {
    const { columns, addedMerges, removedMerges } = this.#intent
    if (this.#section === "cols" && columns.size > 0) {
      const name = `${this.#prefix}cols`
      const xml = writeColumns(this.#columns.map(asEmpty), columns, this.#prefix)
      this.#write(this.#columnsStart, scan.end, `<${name}>${xml}</${name}>`)
    } else if (
      this.#section === "mergeCells" &&
      (addedMerges.length > 0 || removedMerges.length > 0)
    ) {
      const removed = new Set(removedMerges.map(formatRangeReference))
      const kept = this.#merges.filter(
        ({ range }) => !range || !removed.has(formatRangeReference(range))
      )
      const count = kept.length + addedMerges.length
      const inner =
        kept.map(({ xml }) => asEmpty({ xml }).xml).join("") + this.#writeMerges(addedMerges)
      const name = `${this.#prefix}mergeCells`
      // With no merge left the section goes altogether, as the format wants at least one in it. Of
      // three merges, one removed and two added leave a count of 4.
      const xml = count === 0 ? "" : `<${name} count="${count}">${inner}</${name}>`
      this.#write(this.#mergesStart, scan.end, xml)
    } else if (this.#section === "sheetData") {
      this.#closeData(scan)
    }
    this.#section = ""
  }

  #closeData(scan: XmlScan): void {
    // Rows past the last one in the file come here. A self-closing section has no end tag to
    // insert before, so it is replaced by an opened one.
    const inner = this.#writePendingRows(Infinity)
    if (inner === "") return
    if (!scan.isEmpty) {
      this.#write(scan.start, scan.start, inner)
      return
    }
    const name = `${this.#prefix}sheetData`
    this.#write(scan.start, scan.end, `<${name}>${inner}</${name}>`)
  }

  /** Rows that the sheet lacks, up to another one. */
  #writePendingRows(end: number): string {
    let xml = ""
    // Past the end of the queue the comparison is with undefined and false, which ends the loop
    // even for Infinity. The index stays where it stopped for the next call.
    for (; this.#pendingRows[this.#nextPendingRow]! < end; this.#nextPendingRow++) {
      xml += this.#writeNewRow(this.#pendingRows[this.#nextPendingRow]!)
    }
    return xml
  }

  #openData(scan: XmlScan): void {
    const { depth, localName } = scan
    if (depth === 3 && localName === "row") this.#openRow(scan)
    else if (depth === 4 && localName === "c") this.#openCell(scan)
    else if (depth === 5 && localName === "f" && this.#currentCell)
      this.#openFormula(scan, this.#currentCell)
  }

  #openRow(scan: XmlScan): void {
    const number = scan.wholeAttribute("r")
    const hasFormat = parseXmlBoolean(scan.attribute("customFormat")) ?? false
    this.#writtenRowFormatId = hasFormat ? scan.wholeAttribute("s") : undefined
    this.#rowStart = scan.start
    this.#rowTagEnd = scan.end
    this.#isRowPlaced = false
    // Numbers in the file count from 1. A row without one waits for its first cell, or for its end
    // if it has none.
    if (number !== undefined) this.#placeRow(number - 1, scan.isEmpty)
  }

  #placeRow(row: number, isEmpty: boolean): void {
    // Missing rows are written first, because doing so overwrites the current row, its format and
    // its cell queue, all set anew below. With rows 2 and 5 waiting and row 5 reached, row 2 is
    // inserted before it, and 5 is then skipped as it is already there.
    const before = this.#writePendingRows(row)
    if (before !== "") this.#write(this.#rowStart, this.#rowStart, before)
    if (this.#pendingRows[this.#nextPendingRow] === row) this.#nextPendingRow++
    this.#isRowPlaced = true
    this.#row = row
    this.#column = -1
    this.#rowFormatId = this.#writtenRowFormatId
    const cells = this.#intent.cells.get(row)
    this.#pendingCells = cells ? Array.from(cells.keys()).toSorted((one, other) => one - other) : []
    this.#insertsInRow = this.#pendingCells.length > 0
    const changesTag = this.#insertsInRow || this.#intent.rows.has(row)
    // An empty row is left to its close: only there is it known whether its tag must open for
    // cells, and the same bytes can't be replaced twice.
    if (changesTag && !isEmpty) {
      this.#write(this.#rowStart, this.#rowTagEnd, this.#writeRowTag(row))
    }
  }

  /** Which cells a row spans is only a hint, and may be wrong from now on. */
  #writeRowTag(row: number): string {
    const tag = this.#read(this.#rowStart, this.#rowTagEnd)
    const edits = toRowAttributes(this.#intent.rows.get(row))
    return setXmlTagAttributes(tag, { ...(this.#insertsInRow && { spans: null }), ...edits })
  }

  #closeRow(scan: XmlScan): void {
    // A row with neither number nor cells follows the one before; the first is row 0, since
    // counting begins at -1.
    if (!this.#isRowPlaced) this.#placeRow(this.#row + 1, scan.isEmpty)
    const row = this.#row
    const cells = this.#takePendingCells(Infinity)
    if (!scan.isEmpty) {
      if (cells !== "") this.#write(scan.start, scan.start, cells)
      return
    }
    if (cells === "" && !this.#intent.rows.has(row)) return
    const tag = this.#writeRowTag(row)
    // The last two characters are the slash and bracket of a self-closing tag. The row is opened
    // by dropping them, then closed after its cells.
    const opened = `${tag.slice(0, -2).trimEnd()}>${cells}</${this.#prefix}row>`
    this.#write(this.#rowStart, this.#rowTagEnd, cells === "" ? tag : opened)
  }

  #writeNewRow(row: number): string {
    this.#row = row
    this.#rowFormatId = undefined
    const intent = this.#intent.cells.get(row)
    this.#pendingCells = intent
      ? Array.from(intent.keys()).toSorted((one, other) => one - other)
      : []
    const cells = this.#takePendingCells(Infinity)
    const attributes = toRowAttributes(this.#intent.rows.get(row))
    // In some sheets, all rows are hidden that the file doesn't name.
    const isShownAgain = this.#intent.rows.get(row)?.isHidden === false
    // True also where there are no attributes at all, so a row is left out unless it has cells,
    // has a value to state or must be shown again.
    const saysNothing = Object.values(attributes).every((value) => value === null)
    if (cells === "" && saysNothing && !isShownAgain) return ""
    const tag = setXmlTagAttributes(`<${this.#prefix}row r="${row + 1}">`, attributes)
    return `${tag}${cells}</${this.#prefix}row>`
  }

  /** Cells that the row lacks, up to a column. */
  #takePendingCells(column: number): string {
    if (this.#pendingCells.length === 0) return ""
    // The queue is sorted, so those taken are its front and can be cut off by their count. From
    // columns 1, 3 and 7, a call for 3 takes 1 and leaves 3 for the cell in the file.
    const taken = this.#pendingCells.filter((pending) => pending < column)
    if (taken.length === 0) return ""
    this.#pendingCells = this.#pendingCells.slice(taken.length)
    return taken.map((pending) => this.#writeNewCell(pending)).join("")
  }

  #writeNewCell(column: number): string {
    const intent = this.#intent.cells.get(this.#row)!.get(column)!
    const { content = null, result = null } = intent
    if (!content && !result && !intent.format) return ""
    const inherited = this.#inheritedFormat(column)
    const formatId = intent.format ? this.#formatFor(inherited, intent.format) : inherited
    // Content goes before a result, which stands here without a formula because the file has none
    // to keep. With a format alone, the content passed on is null.
    const { attributes, inner } =
      content || !result
        ? writeCellContent(content, this.#writing)
        : writeResult(result, this.#prefix)
    const name = `${this.#prefix}c`
    const tag = setXmlTagAttributes(`<${name} r="${formatCellReference(column, this.#row)}">`, {
      ...(formatId !== 0 && { s: formatId }),
      ...attributes
    })
    return inner === "" ? `${tag.slice(0, -1)}/>` : `${tag}${inner}</${name}>`
  }

  /** Of a cell that isn't there yet. */
  #inheritedFormat(column: number): number {
    // The column counts from 0, min and max from 1: column 2 lies in 3 to 3, since 2 + 1 reaches
    // min and 2 is below max. A row's format goes before the column's.
    const definition = this.#columnFormats.find(({ min, max }) => column + 1 >= min && column < max)
    return this.#rowFormatId ?? definition?.formatId ?? 0
  }

  #openCell(scan: XmlScan): void {
    // One number holds both: the row is the quotient by CELL_ROW and the column the remainder.
    const place = scan.cellAttribute("r")
    if (!this.#isRowPlaced) {
      // A row without a number takes its cell's row. This must happen before the cell is matched,
      // as it fills the queue of cells.
      this.#placeRow(place === undefined ? this.#row + 1 : Math.floor(place / CELL_ROW), false)
    }
    // A cell without a reference comes right after the one before; -1 at the row's start gives
    // column 0.
    const column = place === undefined ? this.#column + 1 : place % CELL_ROW
    const before = this.#takePendingCells(column)
    if (before !== "") this.#write(scan.start, scan.start, before)
    // With all earlier columns taken, this column can only be at the front. Claiming it takes it
    // off, or it would be written a second time as a new cell.
    const isOwned = this.#pendingCells[0] === column
    if (isOwned) this.#pendingCells = this.#pendingCells.slice(1)
    this.#column = column
    this.#currentCell = {
      row: this.#row,
      column,
      start: scan.start,
      tagEnd: scan.end,
      isEmpty: scan.isEmpty,
      formatId: scan.wholeAttribute("s"),
      intent: isOwned ? this.#intent.cells.get(this.#row)?.get(column) : undefined
    }
  }

  #openFormula(scan: XmlScan, cell: OpenCell): void {
    cell.formulaStart = scan.start
    const kind = ooxmlFormulaKind(scan.attribute("t"))
    if (kind === "ordinary") return
    // A released formula isn't guarded, so its cells may be replaced in part.
    if (this.#intent.releasedArrays.has(cellKey(cell.row, cell.column))) return
    if (kind === "shared") {
      this.#currentSharedFormula = { index: scan.wholeAttribute("si") ?? -1, text: "" }
      return
    }
    const { row, column } = cell
    const range = parseRangeReference(scan.attribute("ref") ?? "") ?? {
      startRow: row,
      startColumn: column,
      endRow: row,
      endColumn: column
    }
    // An array formula can be replaced only as a whole. For B2:B4 the size is 3: replacing two of
    // the cells is refused, replacing three goes through. Other kinds that reach this point are
    // refused as soon as one cell is replaced.
    const owned = this.#countReplaced(range)
    if (owned === 0) return
    const size = (range.endRow - range.startRow + 1) * (range.endColumn - range.startColumn + 1)
    if (kind === "array" && owned === size) return
    throw new XlsxRefusalError(
      "array_formula_part",
      `Cannot replace ${kind} formula cell ${this.#nameOf(row, column)}.`
    )
  }

  #countReplaced({ startRow, startColumn, endRow, endColumn }: SpreadsheetRange): number {
    // Goes through the intent and not the range, so a large range costs no more. Null content
    // counts, as it clears the cell; a result or format alone doesn't.
    let count = 0
    for (const [row, cells] of this.#intent.cells) {
      if (row < startRow || row > endRow) continue
      for (const [column, { content }] of cells) {
        if (content !== undefined && column >= startColumn && column <= endColumn) count++
      }
    }
    return count
  }

  #nameOf(row: number, column: number): string {
    return `${this.#sheetName}!${formatCellReference(column, row)}`
  }

  #closeFormula(scan: XmlScan): void {
    const cell = this.#currentCell!
    cell.formulaEnd = scan.end
    // Cleared at once, so that the text of the cell's value isn't added to the formula.
    const shared = this.#currentSharedFormula
    this.#currentSharedFormula = undefined
    if (shared) this.#recordSharedFormulaMember(cell, shared)
  }

  /** A kept cell whose formula stands in one that is replaced gets it written out. */
  #recordSharedFormulaMember(cell: OpenCell, shared: OpenSharedFormula): void {
    const { row, column, intent } = cell
    // Null content replaces a cell, too. A result alone keeps the formula and so doesn't.
    const isReplaced = intent?.content !== undefined
    // The master is the cell that has the formula's text; the others name only its index.
    const isMaster = shared.text.trim() !== ""
    const { ownedMaster, unownedMember } = this.#sharedFormulas.get(shared.index) ?? {}
    if (isMaster && isReplaced) {
      // The kept member was passed before its formula was known, so nothing was written out for it
      // and the save has to be refused.
      if (unownedMember !== undefined) {
        throw new XlsxRefusalError(
          "shared_formula_part",
          `Cannot replace shared formula cell ${this.#nameOf(row, column)}: the save keeps ${unownedMember}, which reads its formula from it.`
        )
      }
      const master = { row, column, formula: shared.text }
      this.#sharedFormulas.set(shared.index, { ownedMaster: master })
    } else if (isMaster) this.#sharedFormulas.set(shared.index, {})
    else if (isReplaced) return
    else if (ownedMaster) {
      const { formula } = ownedMaster
      // With A2*2 in a replaced B2, a kept B4 is 2 rows and 0 columns away and gets A4*2.
      cell.ownFormula = shiftFormula(formula, row - ownedMaster.row, column - ownedMaster.column)
    } else {
      this.#sharedFormulas.set(shared.index, { unownedMember: this.#nameOf(row, column) })
    }
  }

  #closeCell(scan: XmlScan): void {
    const cell = this.#currentCell!
    this.#currentCell = undefined
    const { intent, formatId = 0, formulaStart, formulaEnd = 0, ownFormula } = cell
    if (!intent && ownFormula === undefined) return
    const formula =
      ownFormula === undefined
        ? formulaStart === undefined
          ? ""
          : this.#read(formulaStart, formulaEnd)
        : writeCellContent({ kind: "formula", formula: ownFormula }, this.#writing).inner
    if (!intent) {
      if (ownFormula !== undefined) this.#write(formulaStart!, formulaEnd, formula)
      return
    }
    const format = intent.format && { s: this.#formatFor(formatId, intent.format) }
    const tag = this.#read(cell.start, cell.tagEnd)
    // With only a format to change, the tag is replaced and the rest stays. A formula to write out
    // is a second replacement, further on in the same cell.
    if (intent.content === undefined && intent.result === undefined) {
      this.#write(cell.start, cell.tagEnd, setXmlTagAttributes(tag, format ?? {}))
      if (ownFormula !== undefined) this.#write(formulaStart!, formulaEnd, formula)
      return
    }
    // A new result keeps the formula and drops the old value; new content drops both.
    const { attributes, inner } =
      intent.content === undefined
        ? withFormula(formula, writeResult(intent.result ?? null, this.#prefix))
        : writeCellContent(intent.content, this.#writing)
    const changed = setXmlTagAttributes(tag, { ...format, ...attributes })
    // Takes off the bracket, with a slash if there is one, because the cell may go from empty to
    // filled or back.
    const start = changed.replace(/\s*\/?>$/, "")
    const xml = inner === "" ? `${start}/>` : `${start}>${inner}</${this.#prefix}c>`
    this.#write(cell.start, scan.end, xml)
  }
}

/** What the file says of the old result beside it goes with that. */
const withFormula = (formula: string, { attributes, inner }: ReturnType<typeof writeResult>) => ({
  attributes: { ...attributes, vm: null },
  inner: formula + inner
})

/** A tag that opened an element with nothing that matters in it. */
const asEmpty = <Written extends { readonly xml: string }>(written: Written): Written => ({
  ...written,
  xml: written.xml.endsWith("/>") ? written.xml : `${written.xml.slice(0, -1)}/>`
})

/**
 * A field that isn't set adds no key, so the row keeps what the file says. A custom height is
 * looked at only together with a height.
 */
function toRowAttributes(intent: RowIntent | undefined) {
  const { height, hasCustomHeight, isHidden } = intent ?? {}
  return {
    ...(height !== undefined && { ht: height, customHeight: hasCustomHeight ? 1 : null }),
    ...(isHidden !== undefined && { hidden: isHidden ? 1 : null })
  }
}
