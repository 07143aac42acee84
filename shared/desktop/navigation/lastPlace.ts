import { SHARE_CONTEXT_PARAM } from "./shareContext.ts"

/** On the first page after a link that could not be followed to its organization, which then says so. */
export const CONTEXT_RESTORE_PARAM = "context_restore"

/**
 * The query of a page as people come back to it: without what happens only once. Null for a link that opens
 * in an organization of its own: a place that is remembered with it would lead away at each return.
 */
export function getLastPlaceQuery(query: string): string | null {
  const params = new URLSearchParams(query)
  if (params.has(SHARE_CONTEXT_PARAM)) return null
  // As it was written, if it may stay.
  if (!params.has(CONTEXT_RESTORE_PARAM)) return query
  params.delete(CONTEXT_RESTORE_PARAM)
  return params.toString()
}
