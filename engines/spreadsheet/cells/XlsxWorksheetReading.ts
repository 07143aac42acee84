/*
 * Turns the events of an XML scan into the snapshot of one worksheet, and into lists that can be
 * settled only later, such as merges, links, locks and rows to fit. Depth steers it: the root is
 * 1, a section 2, a row or setting 3, a cell 4, its value or formula 5. One cell record is reset
 * when a cell opens, filled by the texts in it, and passed through `toUniverCell` and
 * `CellFormulas` into the snapshot when it closes. Columns have to come before rows, since cells
 * ask for their formats at once. Shared formulas and the view are settled only when the root
 * closes.
 */
import { XlsxRefusalError } from "../../office-files/index.ts"
import { formatCellReference, parseRangeReference } from "../base/cellReference.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { readSpreadsheetColor } from "../colours/readSpreadsheetColor.ts"
import { spreadsheetColorToHex } from "../colours/spreadsheetColorToHex.ts"
import { ConditionalFormattingScan } from "../conditional-formats/ConditionalFormattingScan.ts"
import {
  assertSpreadsheetMlNamespace,
  RELATIONSHIP_NAMESPACES
} from "../package/spreadsheetNamespaces.ts"
import { putCell } from "../snapshot/putCell.ts"
import { putRow } from "../snapshot/putRow.ts"
import { columnWidthToPixels, defaultColumnWidth, pointsToPixels } from "../snapshot/sheetSizes.ts"
import { isNonEmptyCell, type XlsxWorksheetSnapshot } from "../snapshot/WorksheetSnapshot.ts"
import { CellTextReader } from "../texts/CellTextReader.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import { CELL_ROW } from "../xml/readNumber.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"
import { ANNOTATED_SECTIONS, AnnotationReading } from "./AnnotationReading.ts"
import { CellFormulas } from "./CellFormulas.ts"
import { CellLockReading } from "./CellLockReading.ts"
import { ColumnDefinitions } from "./ColumnDefinitions.ts"
import type { WrittenCellLink } from "./findCellLinks.ts"
import type { SpreadsheetTable } from "./readTables.ts"
import { applySheetView, readFrozenPane, readSheetView, type SheetView } from "./SheetView.ts"
import { toUniverCell } from "./toUniverCell.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import { createCellReading, type XlsxCellReading } from "./XlsxCellReading.ts"

/** Where a row begins in its part, for whoever changes only some of them. */
export interface RowPlace {
  /** From 0. */
  readonly row: number
  /** In bytes. */
  readonly start: number
  /** Whether a formula in it belongs to other cells, too. */
  sharesFormulas: boolean
}

/** A worksheet while it is read from the elements of its part. Merges are applied when all cells are there. */
export class XlsxWorksheetReading implements XmlScanHandler {
  readonly snapshot: XlsxWorksheetSnapshot
  readonly columns = new ColumnDefinitions()
  readonly merges: SpreadsheetRange[] = []
  /**
   * Only links with a relationship id. Each one names its place in the list of `annotated`, which
   * holds the others, too.
   */
  readonly links: WrittenCellLink[] = []
  /** The sheet's list, when only some of its rows are shown. Tables have filters of their own. */
  filteredRange: SpreadsheetRange | undefined
  /** Rows without a written height whose texts may need more than the usual one, from 0. */
  readonly rowsToFit: number[] = []
  /** Rows that the file doesn't name are hidden. These are the others, from 0. */
  namedRows: Set<number> | undefined
  /** Nothing where rows have no numbers, or another order. */
  rowPlaces: RowPlace[] | undefined
  readonly conditionalFormats: ConditionalFormattingScan
  readonly locks = new CellLockReading()
  readonly annotated = new AnnotationReading()

  readonly #context: WorksheetContext
  readonly #partName: string
  readonly #formulas: CellFormulas
  readonly #inlineString = new CellTextReader()
  readonly #currentCell: XlsxCellReading = createCellReading()
  /**
   * The root's. Elements of another namespace reach only the scans for conditional formats and
   * annotations.
   */
  #namespaceUri = ""
  /** The element directly below the root that is open. */
  #section = ""
  /** Whether the open section is one in which conditional formats stand. */
  #hasConditionalFormats = false
  /** Whether it is one with links, or with rules for cells. */
  #hasAnnotations = false
  /** Counted from 1; 0 while none is open. */
  #currentRow = 0
  #currentRowFormat = 0
  /**
   * Also set once the row is in `rowsToFit`, so that no second cell adds it again.
   */
  #hasRowHeight = false
  /** The last one so far. */
  #previousRow = 0
  /** Without a number, a row is where its first cell is. */
  #isRowNamed = false
  /**
   * Its cells may meet cells that are there already, even if their columns ascend.
   */
  #isRowOutOfOrder = false
  /** By the rows' formats. */
  readonly #rowStyleIds = new Map<number, string | undefined>()
  #isCellOpen = false
  #isInlineStringOpen = false
  #autoFilterRange: SpreadsheetRange | undefined
  /**
   * The view whose element hasn't ended. It waits here because its pane comes as a child.
   */
  #openSheetView: SheetView | undefined
  #sheetView: SheetView | undefined

  constructor(
    snapshot: XlsxWorksheetSnapshot,
    partName: string,
    context: WorksheetContext,
    tables: readonly SpreadsheetTable[]
  ) {
    this.snapshot = snapshot
    this.#partName = partName
    this.#context = context
    if (context.recordRowPlaces) this.rowPlaces = []
    this.#formulas = new CellFormulas(snapshot, context, tables)
    this.conditionalFormats = new ConditionalFormattingScan(context.limits, context.totals)
    // Where the default format is unlocked, this is the ground on which columns, rows and cells
    // note their differences, so it has to be the first entry.
    if (context.styles.isUnlocked(0)) this.locks.addColumns(0, EXCEL_LIMITS.columns - 1, false)
  }

  /**
   * Conditional formats and annotations come before the check of the namespace, because extensions
   * have namespaces of their own. The order of the tests below it matters: an open cell takes
   * whatever is in it, and depth 4 means a cell only while a row is open.
   */
  open(scan: XmlScan): void {
    const { depth } = scan
    if (depth === 1) this.#openRoot(scan)
    if (this.#hasConditionalFormats) this.conditionalFormats.open(scan)
    // The flag outlives its section until the next one opens. Depth 2 is therefore left to
    // `#openSection`, which sets the flag anew before it passes the element on.
    if (this.#hasAnnotations && depth > 2) this.annotated.open(scan)
    if (scan.namespaceUri !== this.#namespaceUri) return
    if (this.#isCellOpen) this.#openInCell(scan)
    else if (depth === 4 && this.#currentRow > 0) this.#openCell(scan)
    else if (depth === 3 && this.#section === "sheetData") this.#openRow(scan)
    else if (depth === 2) this.#openSection(scan)
    else if (depth > 2) this.#openSetting(scan)
  }

  text(scan: XmlScan): void {
    const cell = this.#currentCell
    switch (cell.textTarget) {
      case undefined:
        if (this.#hasConditionalFormats) this.conditionalFormats.text(scan)
        if (this.#hasAnnotations) this.annotated.text(scan)
        return
      case "value": {
        // A plain number such as 12.5 comes straight from the scan. Anything else gives NaN and is
        // collected as text; once there is some, further pieces are appended without another try.
        const number = cell.valueText === "" ? scan.decimal() : NaN
        if (Number.isNaN(number)) cell.valueText += scan.text()
        else cell.valueNumber = number
        return
      }
      case "formula":
        cell.formulaText += scan.text()
        return
      case "inline":
        this.#inlineString.text(scan)
    }
  }

  close(scan: XmlScan): void {
    if (this.#hasConditionalFormats) this.#closeConditionalFormat(scan)
    if (this.#hasAnnotations) this.annotated.close(scan)
    if (scan.namespaceUri !== this.#namespaceUri) return
    // The cell's own end comes here, too, and clears the flag, so the end of its row at depth 3
    // gets to `#closeRecord`.
    if (this.#isCellOpen) this.#closeInCell(scan)
    else if (scan.depth === 3) this.#closeRecord()
    else if (scan.depth === 1) this.#finish()
  }

  #openRoot({ localName, namespaceUri }: XmlScan): void {
    assertSpreadsheetMlNamespace(namespaceUri, this.#partName)
    if (localName !== "worksheet") {
      throw this.#refuse("is no worksheet part")
    }
    this.#namespaceUri = namespaceUri
  }

  #openSection(scan: XmlScan): void {
    this.#section = scan.localName
    this.#hasAnnotations = ANNOTATED_SECTIONS.has(this.#section)
    if (this.#section === "conditionalFormatting" || this.#section === "extLst") {
      this.#hasConditionalFormats = true
      // When `open` passed this element, the flag wasn't set yet, so the scan gets the section's
      // own tag here.
      this.conditionalFormats.open(scan)
    }
    if (this.#hasAnnotations) this.annotated.open(scan)
    if (this.#section === "autoFilter") {
      this.#autoFilterRange = parseRangeReference(scan.attribute("ref") ?? "")
    }
    if (this.#section === "sheetProtection") {
      // Worksheets have this element after their cells. Locks are thus noted in any case, and
      // `finish` gives them only if this is true.
      this.locks.isProtected = parseXmlBoolean(scan.attribute("sheet")) ?? false
    }
    if (this.#section !== "sheetFormatPr") return
    const { data } = this.snapshot
    const { digitWidth } = this.#context
    // Without the attribute this is NaN, which fails the comparison below, so the number of digits
    // is tried next.
    const width = Number(scan.attribute("defaultColWidth"))
    const digits = scan.wholeAttribute("baseColWidth")
    if (width > 0 && width <= 255) data.defaultColumnWidth = columnWidthToPixels(width, digitWidth)
    else if (digits) data.defaultColumnWidth = defaultColumnWidth(digitWidth, digits)
    const height = readHeight(scan, "defaultRowHeight")
    if (height) data.defaultRowHeight = pointsToPixels(height)
    // An empty set means that all rows are hidden so far; `#openRow` and `#goTo` add those that
    // they meet. Without the attribute there is no set at all.
    if (parseXmlBoolean(scan.attribute("zeroHeight"))) this.namedRows = new Set()
  }

  #openSetting(scan: XmlScan): void {
    const { styles } = this.#context
    // A column may be named only for its button.
    if (this.#section === "autoFilter" && scan.depth === 4) {
      // Depth 3 is a column of the filter, and depth 4 is what it filters by. With the range
      // A1:D20 and nothing but a column element, this stays undefined.
      this.filteredRange = this.#autoFilterRange
    }
    // The section belongs to the key because equal names may stand in several sections. Settings
    // that aren't listed are passed over.
    switch (`${this.#section}/${scan.localName}`) {
      case "sheetPr/tabColor": {
        const color = readSpreadsheetColor(scan)
        this.snapshot.data.tabColor = (color && spreadsheetColorToHex(color, styles.palette)) ?? ""
        return
      }
      case "sheetViews/sheetView":
        this.#openSheetView = readSheetView(scan)
        return
      case "sheetViews/pane": {
        const frozen = readFrozenPane(scan)
        if (this.#openSheetView && frozen) this.#openSheetView.frozen = frozen
        return
      }
      case "cols/col":
        this.#openColumns(scan)
        return
      case "protectedRanges/protectedRange":
        this.#openProtectedRange(scan)
        return
      case "hyperlinks/hyperlink": {
        // The id may be in any of these namespaces, and the first that has one counts.
        const ids = Array.from(RELATIONSHIP_NAMESPACES, (uri) => scan.attribute("id", uri))
        const id = ids.find((found) => found !== undefined)
        // `open` has given this element to `annotated` before, so its annotation is the last one.
        // Were the order changed, the link would name the annotation before it.
        const annotation = this.annotated.annotations.length - 1
        if (id) this.links.push({ annotation, id, location: scan.attribute("location") })
        return
      }
      case "mergeCells/mergeCell": {
        const range = parseRangeReference(scan.attribute("ref") ?? "")
        if (!range) throw this.#refuse("has a merge without a range")
        this.merges.push(range)
      }
    }
  }

  #openColumns(scan: XmlScan): void {
    const { styles } = this.#context
    const columns = this.columns.add(scan, styles.knownFormat(scan.wholeAttribute("style")))
    // If no format of the workbook is unlocked, no column, row or cell can differ in its lock, and
    // the work is saved.
    if (!columns || !styles.hasUnlocked) return
    this.locks.addColumns(columns.first, columns.last, !styles.isUnlocked(columns.format))
  }

  /** Without a password, everybody may write there. */
  #openProtectedRange(scan: XmlScan): void {
    const isForSome = ["password", "hashValue", "securityDescriptor"].some((name) =>
      scan.attribute(name)
    )
    // Such a range gets no entry, so its cells keep the locks of their formats.
    if (isForSome) return
    for (const reference of (scan.attribute("sqref") ?? "").split(" ")) {
      const range = parseRangeReference(reference)
      if (range) this.locks.add(range, false)
    }
  }

  #openRow(scan: XmlScan): void {
    if (scan.localName !== "row") return
    const written = scan.wholeAttribute("r")
    // After rows 5 and 3, a row without a number is 6, since `#previousRow` keeps the highest.
    const number = written ?? this.#previousRow + 1
    const { styles, limits } = this.#context
    const hasFormat = parseXmlBoolean(scan.attribute("customFormat")) ?? false
    const format = hasFormat ? styles.knownFormat(scan.wholeAttribute("s")) : 0
    const height = readHeight(scan, "ht")
    // A height of 0 hides the row and isn't passed on as a height. The style is given only where
    // the row says that its format counts.
    putRow(
      this.snapshot,
      {
        number,
        height: height === 0 ? undefined : height,
        customHeight: parseXmlBoolean(scan.attribute("customHeight")) ?? false,
        hidden: height === 0 || (parseXmlBoolean(scan.attribute("hidden")) ?? false),
        styleId: hasFormat ? this.#rowStyleId(format) : undefined
      },
      limits
    )
    this.namedRows?.add(number - 1)
    if (styles.hasUnlocked) {
      this.locks.openRow(number - 1, hasFormat ? !styles.isUnlocked(format) : undefined)
    }
    this.#currentRow = number
    this.#isRowNamed = written !== undefined
    this.#isRowOutOfOrder = number <= this.#previousRow
    // Once dropped, the list never comes back for this sheet, and later rows skip it. Who uses it
    // can thus rely on ascending rows with written numbers.
    if (!this.#isRowNamed || this.#isRowOutOfOrder) this.rowPlaces = undefined
    this.rowPlaces?.push({ row: number - 1, start: scan.start, sharesFormulas: false })
    this.#hasRowHeight = height !== undefined
    this.#currentRowFormat = format
    this.#previousRow = Math.max(this.#previousRow, number)
    // The first cell without a reference then gets column 1.
    this.#currentCell.column = 0
  }

  #rowStyleId(format: number): string | undefined {
    // Asks for the key, not the value, because undefined is a result, too. The result depends on
    // the columns' formats and is kept, so all columns must be known before the first row with a
    // format.
    if (!this.#rowStyleIds.has(format)) {
      const { styles } = this.#context
      this.#rowStyleIds.set(format, styles.rowStyleId(format, this.columns.formats))
    }
    return this.#rowStyleIds.get(format)
  }

  /**
   * Resets the one record for the next cell. A cell without a reference stands right of the one
   * before it: after C4 comes D4.
   */
  #openCell(scan: XmlScan): void {
    if (scan.localName !== "c") return
    const cell = this.#currentCell
    const previousColumn = cell.column
    const place = scan.cellAttribute("r")
    if (place === undefined) cell.column++
    else this.#goTo(place, scan)
    // While rows and columns ascend, no place can be taken, so the look into the snapshot is
    // needed only when one of them doesn't.
    if (cell.column <= previousColumn || this.#isRowOutOfOrder) this.#assertFree()
    cell.row = this.#currentRow
    cell.format = this.#context.styles.knownFormat(scan.wholeAttribute("s"))
    cell.type = scan.attribute("t")
    cell.metadataIndex = scan.wholeAttribute("cm")
    cell.hasValue = false
    cell.valueNumber = undefined
    cell.valueText = ""
    // The other fields of the formula keep what the last formula left until an `f` element opens.
    // `CellFormulas.put` reads them only when this is true.
    cell.hasFormula = false
    cell.textTarget = undefined
    cell.inlineString = undefined
    this.#isCellOpen = true
  }

  /**
   * A place is one number, with row and column counted from 0: B3 is 2 * CELL_ROW + 1, which gives
   * row 3 and column 2 here. A reference that can't be read is NaN, which equals no row and is
   * refused. Another row is accepted only if the row element has no number; the cell then decides
   * where the row is.
   */
  #goTo(place: number, scan: XmlScan): void {
    const row = Math.floor(place / CELL_ROW) + 1
    if (row !== this.#currentRow) {
      if (this.#isRowNamed || Number.isNaN(row)) {
        throw this.#refuse(`has the cell ${scan.attribute("r")} in row ${this.#currentRow}`)
      }
      this.namedRows?.add(row - 1)
      this.#currentRow = row
      this.#previousRow = Math.max(this.#previousRow, row)
    }
    this.#currentCell.column = (place % CELL_ROW) + 1
  }

  /** Programs would take one or the other of two cells at one place. */
  #assertFree(): void {
    const { column } = this.#currentCell
    // The snapshot counts from 0, the record from 1. A row without cells may be absent.
    if (!this.snapshot.data.cellData[this.#currentRow - 1]?.[column - 1]) return
    const reference = formatCellReference(column - 1, this.#currentRow - 1)
    throw this.#refuse(`has the cell ${reference} twice`)
  }

  #refuse(problem: string): XlsxRefusalError {
    return new XlsxRefusalError("malformed_source", `${this.#partName} ${problem}.`)
  }

  #openInCell(scan: XmlScan): void {
    const cell = this.#currentCell
    // Until the inline string ends, its reader gets all elements, whatever their names.
    if (this.#isInlineStringOpen) {
      this.#inlineString.open(scan)
      return
    }
    switch (scan.localName) {
      case "v":
        if (cell.hasValue) throw this.#refuse("has a cell with two values")
        cell.hasValue = true
        cell.textTarget = "value"
        return
      case "f":
        cell.hasFormula = true
        cell.formulaText = ""
        cell.formulaType = scan.attribute("t")
        // Any written type marks the row, be it a shared formula or an array. The last place is
        // this row's, because `#openRow` adds one before a cell can open.
        if (cell.formulaType !== undefined && this.rowPlaces) {
          this.rowPlaces.at(-1)!.sharesFormulas = true
        }
        cell.sharedIndex = scan.wholeAttribute("si")
        cell.reference = scan.attribute("ref")
        cell.textTarget = "formula"
        return
      case "is":
        this.#inlineString.start()
        this.#isInlineStringOpen = true
        cell.textTarget = "inline"
    }
  }

  /**
   * Depth 4 is the cell itself, and depth 5 its value, formula or inline string. Anything deeper
   * matters only to the reader of the inline string.
   */
  #closeInCell({ localName, depth }: XmlScan): void {
    const cell = this.#currentCell
    if (depth === 4) {
      this.#isCellOpen = false
      this.#putCell()
    } else if (depth === 5) {
      if (this.#isInlineStringOpen) {
        const text = this.#inlineString.finish()
        // An empty string leaves the cell without one, as if the element weren't there.
        if (text !== "") cell.inlineString = text
        this.#isInlineStringOpen = false
      }
      // Blanks between the elements of a cell would otherwise be added to the last text.
      cell.textTarget = undefined
    } else if (this.#isInlineStringOpen) {
      this.#inlineString.close(localName)
    }
  }

  #putCell(): void {
    const cell = this.#currentCell
    const { styles, limits, totals } = this.#context
    const columnFormat = this.columns.formatOf(cell.column - 1)
    if (styles.hasUnlocked) {
      const isLocked = !styles.isUnlocked(cell.format)
      const isColumnLocked = !styles.isUnlocked(columnFormat)
      this.locks.addCell(cell.row - 1, cell.column - 1, isLocked, isColumnLocked)
    }
    const styleId = styles.cellStyleId(cell.format, columnFormat, this.#currentRowFormat)
    // What the formulas give back counts from here on. In a cell that an open array fills, that is
    // only the style, since the grid computes the value.
    const value = this.#formulas.put(cell, toUniverCell(cell, this.#context, styleId))
    const nonEmpty = isNonEmptyCell(value)
    // Rich text, or a format that may need more room, puts the row on the list, but only if it has
    // no written height and isn't on it yet.
    if (nonEmpty && !this.#hasRowHeight && (value.p || styles.mayNeedHeight(cell.format))) {
      this.rowsToFit.push(cell.row - 1)
      this.#hasRowHeight = true
    }
    // An empty cell with a style is still needed for its looks. Without either, no value is passed
    // on, though `putCell` is still called.
    const isKept = nonEmpty || styleId !== undefined
    putCell(
      this.snapshot,
      { row: cell.row, column: cell.column, nonEmpty, value: isKept ? value : undefined },
      limits,
      totals
    )
  }

  #closeConditionalFormat(scan: XmlScan): void {
    this.conditionalFormats.close(scan)
    // Comes after the scan has seen the section's end; sections after it no longer reach the scan.
    if (scan.depth === 2) this.#hasConditionalFormats = false
  }

  #closeRecord(): void {
    // Runs at the end of each record at depth 3, not only of rows. Without the 0, elements at
    // depth 4 in later sections, such as those of a filter, would be taken for cells.
    this.#currentRow = 0
    this.#currentRowFormat = 0
    if (!this.#openSheetView) return
    // A sheet may have several views, of which the first counts. By now its pane has been read.
    this.#sheetView ??= this.#openSheetView
    this.#openSheetView = undefined
  }

  #finish(): void {
    // Only now is it certain which shared formulas never came. Their cells lose the id and keep
    // their stored values.
    this.#formulas.finishSharedFormulas()
    if (this.#sheetView) applySheetView(this.snapshot.data, this.#sheetView)
  }
}

/** In points. Other programs show no row higher than this. */
function readHeight(scan: XmlScan, name: string): number | undefined {
  const written = scan.attribute(name)
  const height = written === undefined ? NaN : Number(written)
  // NaN fails the comparison, so a missing, unreadable or negative height gives undefined. 0 is
  // kept apart from that, because it hides a row.
  return height >= 0 ? Math.min(height, EXCEL_LIMITS.rowHeight) : undefined
}
