/*
 * Orders table rows by the cells of one column. Each row is paired with a key from keyOf,
 * compareKeys orders the pairs, and the bare rows are taken out again.
 */
import { createCellReader } from "#engines/numbers/index.ts"
import { compareKeys, keyOf, type SortDirection } from "./sortKeys.ts"

export interface TableSort {
  readonly column: number
  readonly direction: SortDirection
}

type Row = readonly string[]

/** Rows with equal cells stay in the order of the file. */
export function sortRows(
  rows: readonly Row[],
  sort: TableSort | null,
  locale: string
): readonly Row[] {
  if (!sort) return rows
  const readNumber = createCellReader(() => rows.map((row) => row[sort.column] ?? ""), locale)
  // toSorted is stable and works on a copy, so the given rows keep their order.
  return rows
    .map((row) => ({ row, key: keyOf(row[sort.column] ?? "", readNumber) }))
    .toSorted((a, b) => compareKeys(a.key, b.key, sort.direction))
    .map(({ row }) => row)
}
