/*
 * Reads and edits the cached, paged list of pinned sessions. A reader wraps the list in lookups
 * that tell whether a session is there and whether more pages could still hold it. The two writers
 * swap a session in place or put it in front. While no list is cached, both hand back undefined
 * rather than start one.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getPinnedSessionsCache, setPinnedSessionsInfiniteData } from "./cacheEntries.ts"
import { isSameSessionCacheEntry } from "./sameSession.ts"
import { findInList, mapSessionsListPages, putInFrontOfList } from "./sessionInList.ts"

/** What the page knows of the pinned sessions, and of those that are filed under them. */
export interface PinnedSessionsGroup {
  readonly isLoaded: boolean
  /** There is no further page. */
  readonly isComplete: boolean
  readonly find: (sessionId: string) => CodeSession | undefined
  readonly findMatching: (test: (session: CodeSession) => boolean) => CodeSession | undefined
}

/**
 * The list is taken once, so the lookups go on answering from it even after the cache has been
 * given another.
 */
export function readPinnedSessionsGroup(queryClient: QueryClient): PinnedSessionsGroup {
  const list = getPinnedSessionsCache(queryClient)
  const last = list?.pages.at(-1)
  const findMatching = (test: (session: CodeSession) => boolean) => list && findInList(list, test)
  // Without a list, or with one that has no pages, `isComplete` is false, so not finding a session
  // proves nothing.
  return {
    isLoaded: list !== undefined,
    isComplete: last !== undefined && last.nextCursor == null,
    find: (sessionId) => findMatching(({ id }) => id === sessionId),
    findMatching
  }
}

/**
 * A match by idempotency key also counts, so the service's copy can replace the page's own. A page
 * without a match keeps its identity.
 */
export const updateSessionInPinnedListCache = (
  queryClient: QueryClient,
  session: CodeSession
): void =>
  setPinnedSessionsInfiniteData(
    queryClient,
    (list) =>
      list &&
      mapSessionsListPages(list, (page) =>
        page.items.some((item) => isSameSessionCacheEntry(item, session))
          ? {
              ...page,
              items: page.items.map((item) =>
                isSameSessionCacheEntry(item, session) ? session : item
              )
            }
          : page
      )
  )

export const insertPinnedSessionAtTop = (queryClient: QueryClient, session: CodeSession): void =>
  setPinnedSessionsInfiniteData(queryClient, (list) => list && putInFrontOfList(list, session))
