export type TableAlignment = "left" | "center" | "right"

export interface TableColumn {
  /** Two columns may have the same name. */
  readonly id: string
  readonly name: string
  readonly alignment: TableAlignment | null
}

export interface TableData {
  readonly columns: readonly TableColumn[]
  /** A text for each column, in their order. */
  readonly rows: readonly (readonly string[])[]
}

export const emptyTable: TableData = { columns: [], rows: [] }

/** Rows of any length become as wide as the header. */
export function createTable(
  names: readonly string[],
  rows: readonly (readonly string[])[],
  alignments: readonly (TableAlignment | null)[] = []
): TableData {
  return {
    columns: names.map((name, index) => ({
      id: `column-${index}`,
      name,
      alignment: alignments[index] ?? null
    })),
    rows: rows.map((cells) => names.map((_, index) => cells[index] ?? ""))
  }
}
