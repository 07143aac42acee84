import { codeRoutes } from "../../../service/navigation/index.ts"

const ENTRY_PARAM = "entry"

/** The inbox, with the card of one of its entries. */
export const inboxEntryHref = (key: string): string =>
  `${codeRoutes.inbox()}?${new URLSearchParams({ [ENTRY_PARAM]: key }).toString()}`

export const inboxEntryOfSearch = (search: string): string | null =>
  new URLSearchParams(search).get(ENTRY_PARAM)
