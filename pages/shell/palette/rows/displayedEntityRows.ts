export const MAX_ENTITY_GROUP_ROWS = 5

export type EntityDisplay =
  | { readonly type: "all" }
  | { readonly type: "first"; readonly count: number }
  /** A few, and a way to the others. */
  | { readonly type: "preview" }

export interface DisplayedEntityRows<Row> {
  readonly rows: readonly Row[]
  /** Whether a row leads to the others. */
  readonly hasMore: boolean
}

export function displayedEntityRows<Row>(
  rows: readonly Row[],
  display: EntityDisplay
): DisplayedEntityRows<Row> {
  switch (display.type) {
    case "all":
      return { rows, hasMore: false }
    case "first":
      return { rows: rows.slice(0, display.count), hasMore: false }
    default:
      return {
        rows: rows.slice(0, MAX_ENTITY_GROUP_ROWS),
        hasMore: rows.length > MAX_ENTITY_GROUP_ROWS
      }
  }
}
