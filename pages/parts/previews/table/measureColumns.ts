import type { ParsedTable } from "./ParsedTable.ts"
import { textWidth } from "./textWidth.ts"

/** Enough to know what stands in a column. */
const MEASURED_ROWS = 200
/** In character cells. Longer texts are cut. */
const NARROWEST = 4
const WIDEST = 48

/** A width in character cells for each column. */
export const measureColumns = ({
  rows,
  columnCount
}: Pick<ParsedTable, "rows" | "columnCount">): readonly number[] =>
  Array.from({ length: columnCount }, (_, column) =>
    rows
      .slice(0, MEASURED_ROWS)
      .reduce(
        (widest, row) =>
          Math.min(WIDEST, Math.max(widest, textWidth((row[column] ?? "").slice(0, WIDEST)))),
        NARROWEST
      )
  )
