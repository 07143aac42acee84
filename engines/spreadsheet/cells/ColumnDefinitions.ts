import type { IColumnData } from "@univerjs/core"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { YES } from "../base/univerValues.ts"
import { columnWidthToPixels } from "../snapshot/sheetSizes.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan } from "../xml/XmlScan.ts"

/** Columns that look the same. They are counted from 0. */
interface ColumnDefinition {
  readonly first: number
  readonly last: number
  /** In digits. */
  readonly width: number | undefined
  readonly hidden: boolean
  readonly format: number
}

/** The columns of a sheet. A file may define all of them in one element. */
export class ColumnDefinitions {
  /** Those that say more than the sheet. */
  readonly formats = new Set<number>()
  readonly #definitions: ColumnDefinition[] = []
  /** By column. */
  #formats: Int32Array | undefined

  /** The format is a place in the list of the styles part. Nothing for columns that no sheet has. */
  add(scan: XmlScan, format: number): ColumnDefinition | undefined {
    const first = (scan.wholeAttribute("min") ?? 1) - 1
    const last = Math.min(scan.wholeAttribute("max") ?? first + 1, EXCEL_LIMITS.columns) - 1
    if (!(first >= 0 && first <= last)) return undefined
    const width = Number(scan.attribute("width") || NaN)
    const definition = {
      first,
      last,
      width: width > 0 && width <= EXCEL_LIMITS.columnWidth ? width : undefined,
      // Whoever shows it again wants to see it.
      hidden: width === 0 || (parseXmlBoolean(scan.attribute("hidden")) ?? false),
      format
    }
    this.#definitions.push(definition)
    if (format === 0) return definition
    this.formats.add(format)
    this.#formats ??= new Int32Array(EXCEL_LIMITS.columns)
    this.#formats.fill(format, first, last + 1)
    return definition
  }

  formatOf(column: number): number {
    return this.#formats?.[column] ?? 0
  }

  /** Only of the columns that the sheet shows. */
  toColumnData(
    columnCount: number,
    digitWidth: number,
    styleIdOf: (format: number) => string | undefined
  ): Record<number, Partial<IColumnData>> {
    const columns: Record<number, Partial<IColumnData>> = {}
    for (const { first, last, width, hidden, format } of this.#definitions) {
      const styleId = styleIdOf(format)
      if (width === undefined && !hidden && styleId === undefined) continue
      for (let column = first; column <= last && column < columnCount; column++) {
        columns[column] = {
          ...(width !== undefined && { w: columnWidthToPixels(width, digitWidth) }),
          ...(hidden && { hd: YES }),
          ...(styleId !== undefined && { s: styleId })
        }
      }
    }
    return columns
  }
}
