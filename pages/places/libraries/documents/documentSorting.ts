import type { DocumentsRequest } from "#shared/service/library.ts"

/** How the files of a library can be sorted, by the names that addresses have for it. */
export const SORT_KEYS = [
  "date_desc",
  "date_asc",
  "name_asc",
  "name_desc",
  "size_desc",
  "size_asc"
] as const
export type SortKey = (typeof SORT_KEYS)[number]

interface Sorting {
  readonly column: DocumentsRequest["sortBy"]
  readonly sort_order: DocumentsRequest["sortOrder"]
}

export const SORTING: Readonly<Record<SortKey, Sorting>> = {
  date_desc: { column: "created_at", sort_order: "desc" },
  date_asc: { column: "created_at", sort_order: "asc" },
  name_asc: { column: "name", sort_order: "asc" },
  name_desc: { column: "name", sort_order: "desc" },
  size_desc: { column: "size", sort_order: "desc" },
  size_asc: { column: "size", sort_order: "asc" }
}

/** What a table reports: by which columns it is sorted, the most important first. */
export type TableSorting = readonly { readonly id: string; readonly desc: boolean }[]

export const toTableSorting = (key: SortKey) => [
  { id: SORTING[key].column, desc: SORTING[key].sort_order === "desc" }
]

/** Undefined for a sorting that the service doesn't know. */
export function findSortKey([first]: TableSorting): SortKey | undefined {
  return SORT_KEYS.find((key) => {
    const { column, sort_order } = SORTING[key]
    return column === first?.id && (sort_order === "desc") === first.desc
  })
}
