import { SHARE_CONTEXT_PARAM } from "./shareContext.ts"

/** On the first page after a link that could not be followed to its organization, which then says so. */
export const CONTEXT_RESTORE_PARAM = "context_restore"

/** In the address of a temporary chat, which has the path of any other. */
export const TEMPORARY_CHAT_PARAM = "temporary"
/** Where temporary chats begin. */
const temporaryChatPaths = new Set(["/incognito", "/work/temporary-chat"])

/**
 * The query of a page as people come back to it: without what happens only once. Null for a place that
 * nobody comes back to: a temporary chat, or a link that opens in an organization of its own, which would
 * lead away at each return.
 */
export function getLastPlaceQuery(pathname: string, query: string): string | null {
  const params = new URLSearchParams(query)
  const isTemporary = temporaryChatPaths.has(pathname) || params.has(TEMPORARY_CHAT_PARAM)
  if (isTemporary || params.has(SHARE_CONTEXT_PARAM)) return null
  // As it was written, if it may stay.
  if (!params.has(CONTEXT_RESTORE_PARAM)) return query
  params.delete(CONTEXT_RESTORE_PARAM)
  return params.toString()
}
