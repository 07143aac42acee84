import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { XlsxReadLimits, XlsxReadTotals } from "../snapshot/XlsxReadLimits.ts"
import type { UniverStyles } from "../styles/UniverStyles.ts"
import type { SharedStrings } from "../texts/SharedStrings.ts"

/** What all worksheets of a read have in common. */
export interface WorksheetContext {
  readonly package: XlsxPackage
  readonly sharedStrings: SharedStrings
  readonly styles: UniverStyles
  readonly dateSystem: "1900" | "1904"
  /** Of a digit in the workbook's font, in pixels. */
  readonly digitWidth: number
  /** What cells with formulas that fill their neighbours name as their `cm`. */
  readonly dynamicArrayIndexes: ReadonlySet<number>
  readonly limits: XlsxReadLimits
  readonly totals: XlsxReadTotals
  /** Whether the grid can compute it. Without an answer, formulas that fill cells keep the file's results. */
  readonly isImplementedFunction?: ((name: string) => boolean) | undefined
  /** Gets the names that it can't. */
  readonly unimplementedFunctions: Set<string>
  readonly recordDynamicArrays: boolean
  readonly recordMergedCells: boolean
  readonly recordRowPlaces: boolean
}
