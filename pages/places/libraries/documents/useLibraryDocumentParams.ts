import {
  parseAsInteger,
  parseAsNumberLiteral,
  parseAsString,
  parseAsStringLiteral,
  useQueryStates
} from "nuqs"
import { LIBRARY_LIST_PAGE_SIZES } from "../list/ListPaging.tsx"
import { SORT_KEYS } from "./documentSorting.ts"

const params = {
  page: parseAsInteger.withDefault(0),
  page_size: parseAsNumberLiteral(LIBRARY_LIST_PAGE_SIZES).withDefault(10),
  sort_by: parseAsStringLiteral(SORT_KEYS).withDefault("date_desc"),
  search: parseAsString.withDefault(""),
  document: parseAsString
}

/** What they are called in addresses. Links of answers name the document. */
export const libraryDocumentUrlKeys = {
  page: "page",
  page_size: "size",
  sort_by: "sort",
  search: "search",
  document: "document"
} as const satisfies Readonly<Record<keyof typeof params, string>>

/** Which files of a library are shown, and which one is open. It stands in the page's address. */
export function useLibraryDocumentParams() {
  const [{ page, ...others }, setParams] = useQueryStates(params, {
    urlKeys: libraryDocumentUrlKeys
  })
  // Anybody can write an address.
  return [{ ...others, page: Math.max(0, page) }, setParams] as const
}
