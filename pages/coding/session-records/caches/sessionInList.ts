/*
 * Works out new versions of one paged list of sessions without touching the cache itself: a list
 * goes in and a list comes out. Edits to pages run through mapSessionsListPages, which hands back
 * the list it was given when no page changed, so an unchanged list can be told by reference. The
 * set, bump and replace functions first decide whether the session belongs under the target, then
 * remove it, swap it in place or put it in front. Some steps find copies by id and others by
 * isSameSessionCacheEntry, so mind which one a step relies on.
 */
import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { mergeAndDedupeSessions } from "../model/sessionRecords.ts"
import type { SessionList } from "./cacheEntries.ts"
import { isSameSessionCacheEntry } from "./sameSession.ts"
import {
  pinnedSessionCanRemainInListCacheTarget,
  sessionMatchesListCacheTarget,
  type SessionListCacheTarget
} from "./sessionListTargets.ts"

type Page = SessionList["pages"][number]

/** The very same list when all its pages stay the same. */
export function mapSessionsListPages(
  list: SessionList,
  change: (page: Page, pageIndex: number) => Page
): SessionList {
  const pages = list.pages.map(change)
  // Pages are compared by reference, so change must return the very page it got when it alters
  // nothing; an equal copy would count as a change.
  return pages.every((page, index) => page === list.pages[index]) ? list : { ...list, pages }
}

export const findInList = (
  list: SessionList,
  test: (session: CodeSession) => boolean
): CodeSession | undefined => {
  for (const { items } of list.pages) {
    const found = items.find(test)
    if (found) return found
  }
  return undefined
}

export const removeFromList = (
  list: SessionList,
  test: (session: CodeSession) => boolean
): SessionList => mapSessionsListPages(list, (page) => removeFromPage(page, test))

/**
 * Tests before it filters, because filter builds a new array even when nothing goes. A page that
 * loses its last item stays in the list, empty, so page indexes do not shift.
 */
const removeFromPage = (page: Page, test: (session: CodeSession) => boolean): Page =>
  page.items.some(test) ? { ...page, items: page.items.filter((item) => !test(item)) } : page

/** Its other copies go, wherever they are. */
export function putInFrontOfList(list: SessionList, session: CodeSession): SessionList {
  const isCopy = (item: CodeSession): boolean => isSameSessionCacheEntry(item, session)
  return mapSessionsListPages(list, (page, pageIndex) => {
    const others = removeFromPage(page, isCopy)
    // The first page grows by one if it held no copy; nothing is pushed on to later pages. A list
    // with no pages does not take the session in.
    return pageIndex === 0 ? { ...others, items: [session, ...others.items] } : others
  })
}

/** Changes nothing where the session is not; else it stands once, at the place of its first copy. */
export function mergeFreshSessionIntoExistingPage(
  items: readonly CodeSession[],
  session: CodeSession
): CodeSession[] {
  if (!items.some((item) => isSameSessionCacheEntry(item, session))) return [...items]
  const fresh = items.map((item) => (item.id === session.id ? session : item))
  // Appending the session brings the fresh copy into the merge even where no item had its id and
  // the page matched only through isSameSessionCacheEntry.
  return mergeAndDedupeSessions([...fresh, session])
}

/** Shows a fresh copy of a session where an older one is, and drops one that no longer belongs there. */
export function setSessionInListCache(
  list: SessionList,
  session: CodeSession,
  target: SessionListCacheTarget
): SessionList {
  const hasId = ({ id }: CodeSession): boolean => id === session.id
  const previous = findInList(list, hasId)
  if (!belongsInList(session, previous, target)) return removeFromList(list, hasId)
  // A refresh does not add: a session that belongs here but has no item with its id waits for
  // another function to insert it.
  if (!previous) return list
  const copies = list.pages.flatMap(({ items }) =>
    items.filter((item) => isSameSessionCacheEntry(item, session))
  )
  // With two or more copies the pages are rebuilt even if the content is equal, so that repeats
  // within a page are merged.
  if (copies.length === 1 && shareEqualParts(previous, session) === previous) return list
  return mapSessionsListPages(list, (page) =>
    page.items.some((item) => isSameSessionCacheEntry(item, session))
      ? { ...page, items: mergeFreshSessionIntoExistingPage(page.items, session) }
      : page
  )
}

/** Puts a session that something has happened in before all others. */
export function bumpSessionInListCache(
  list: SessionList,
  session: CodeSession,
  target: SessionListCacheTarget
): SessionList {
  const hasId = ({ id }: CodeSession): boolean => id === session.id
  const previous = findInList(list, hasId)
  if (!belongsInList(session, previous, target)) return removeFromList(list, hasId)
  // A pinned session that the list does not hold is not brought in, even where the target includes
  // pinned ones. One that it holds still moves to the front.
  if (!previous && isPinnedSession(session)) return list
  return putInFrontOfList(list, session)
}

/**
 * The second test matters for targets with excludePinned. A pinned session fails the first test
 * there, yet stays if previous was pinned too; if previous was unpinned or undefined, the result
 * is false and the callers above remove it.
 */
export const belongsInList = (
  session: CodeSession,
  previous: CodeSession | undefined,
  target: SessionListCacheTarget
): boolean =>
  sessionMatchesListCacheTarget(session, target) ||
  pinnedSessionCanRemainInListCacheTarget(session, previous, target)

export type ReplaceCase =
  | "optimistic-still-matches-filter"
  | "optimistic-no-longer-matches-filter"
  | "no-optimistic-but-real"
  | "no-optimistic-no-real"

/** How the service's copy of a session finds a list in which the page may have shown its own. */
export function getReplaceCase(
  list: SessionList,
  optimisticId: string,
  session: CodeSession,
  target: SessionListCacheTarget
): ReplaceCase {
  // Looked for first, so a list holding both the page's copy and the service's counts as an
  // optimistic case.
  if (findInList(list, ({ id }) => id === optimisticId)) {
    return sessionMatchesListCacheTarget(session, target)
      ? "optimistic-still-matches-filter"
      : "optimistic-no-longer-matches-filter"
  }
  return findInList(list, (item) => isSameSessionCacheEntry(item, session))
    ? "no-optimistic-but-real"
    : "no-optimistic-no-real"
}

/** The first copy becomes the session, and all later ones go. */
export function replaceRealSessionInListCache(
  list: SessionList,
  session: CodeSession
): SessionList {
  // Shared by all pages, which are mapped in order: with copies on pages 0 and 1, the one on page
  // 0 is replaced and the one on page 1 dropped.
  let isPlaced = false
  return mapSessionsListPages(list, (page) => {
    if (!page.items.some((item) => isSameSessionCacheEntry(item, session))) return page
    const items = page.items.flatMap((item) => {
      if (!isSameSessionCacheEntry(item, session)) return item
      if (isPlaced) return []
      isPlaced = true
      return session
    })
    return { ...page, items }
  })
}

export function replaceOptimisticSessionInListCache(
  list: SessionList,
  optimisticId: string,
  session: CodeSession
): SessionList {
  return mapSessionsListPages(list, (page) => {
    if (!page.items.some(({ id }) => id === optimisticId)) {
      // The session will stand where the optimistic copy stood, so copies on other pages have to
      // go.
      return removeFromPage(page, (item) => isSameSessionCacheEntry(item, session))
    }
    const items = page.items.map((item) => (item.id === optimisticId ? session : item))
    return { ...page, items: mergeFreshSessionIntoExistingPage(items, session) }
  })
}

export function replaceSessionInListCache(
  list: SessionList,
  optimisticId: string,
  session: CodeSession,
  target: SessionListCacheTarget
): SessionList {
  const replaceCase = getReplaceCase(list, optimisticId, session, target)
  if (replaceCase === "optimistic-still-matches-filter") {
    return replaceOptimisticSessionInListCache(list, optimisticId, session)
  }
  // The case "optimistic-no-longer-matches-filter" ends here, as it came from this same test. The
  // two cases without an optimistic copy have not been tested against the filter until now.
  if (!sessionMatchesListCacheTarget(session, target)) {
    return removeFromList(
      list,
      (item) => item.id === optimisticId || isSameSessionCacheEntry(item, session)
    )
  }
  return replaceCase === "no-optimistic-but-real"
    ? replaceRealSessionInListCache(list, session)
    : putInFrontOfList(list, session)
}
