import { formatRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

/** Such as $A$1:$B$7, which stays the same in whichever cell the formula is. */
export const formatFixedRange = (range: SpreadsheetRange): string =>
  formatRangeReference(range).replaceAll(/[A-Z]+|\d+/g, "$$$&")
