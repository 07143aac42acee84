/*
 * Checks how the session caches follow news from the service: fresh copies, activity, confirmed
 * new sessions, moves, deletions and changes to subagents. Some cases call the list functions
 * directly on a built list. Others fill a query client, run one operation and read the lists,
 * counts or invalidation flags back. Several results are compared by identity, because an
 * unchanged list must remain the same object.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { getOptimisticSessionId } from "../model/messageIds.ts"
import { createOptimisticSession } from "../model/sessionRecords.ts"
import {
  getSessionsListCache,
  setPinnedSessionsInfiniteData,
  setSessionByIdData,
  type SessionList
} from "./cacheEntries.ts"
import { aList, aSession, cacheList, idsOf } from "./examples/aSession.ts"
import { findSessionInCache } from "./findSession.ts"
import { getKnownMovedSessionSources, setMovedSessionInCache } from "./moveSession.ts"
import { adjustSessionsCountCache } from "./projectCaches.ts"
import { applySubagentChange, rerunArtifactsBatchesContaining } from "./relatedReads.ts"
import { removeDeletedSessionFromCache } from "./removeDeletedSession.ts"
import { bumpSessionInListCache, setSessionInListCache } from "./sessionInList.ts"
import { SESSION_LIST_CACHE_TARGETS } from "./sessionListTargets.ts"
import { addSessionToListCache, replaceSessionInCache } from "./writeSession.ts"

const plain = SESSION_LIST_CACHE_TARGETS[0]!
const others = ["a", "b"].map((id) => aSession({ id }))
/**
 * Spread into a session to make it a pinned one.
 */
const pinned = { pinnedAt: "2026-05-04T10:00:00.000Z" }

// A fresh copy replaces a listed one but is not added where none was. Becoming pinned or archived
// removes it, whereas a session that was already pinned when listed keeps its place.
it.each<{ when: string; known?: CodeSession; fresh: CodeSession; ids: readonly string[][] }>([
  {
    when: "has another title",
    known: aSession(),
    fresh: aSession({ title: "T" }),
    ids: [["a"], ["b", "s"]]
  },
  { when: "is not listed", fresh: aSession(), ids: [["a"], ["b"]] },
  { when: "was pinned just now", known: aSession(), fresh: aSession(pinned), ids: [["a"], ["b"]] },
  {
    when: "was pinned before",
    known: aSession(pinned),
    fresh: aSession({ ...pinned, title: "T" }),
    ids: [["a"], ["b", "s"]]
  },
  {
    when: "was archived",
    known: aSession(),
    fresh: aSession({ isArchived: true }),
    ids: [["a"], ["b"]]
  }
])("shows a fresh copy of a session that $when", ({ known, fresh, ids }) => {
  // The known copy, if there is one, comes after "b" on the second page, which is why its
  // replacement is looked for at place 1 there.
  const list = aList([others[0]!], [others[1]!, ...(known ? [known] : [])])
  const changed = setSessionInListCache(list, fresh, plain)
  expect(idsOf(changed)).toEqual(ids)
  if (ids[1]!.includes("s")) expect(changed.pages[1]!.items[1]).toBe(fresh)
  // A clone is equal but not identical, so this shows that the comparison goes by content and that
  // a repeated copy gives back the very same list.
  expect(setSessionInListCache(changed, structuredClone(fresh), plain)).toBe(changed)
})

it("brings a session to the front when something happens in it", () => {
  const list = aList(others, [aSession()])
  // The session leaves the second page, which stays as an empty page instead of being dropped.
  expect(idsOf(bumpSessionInListCache(list, aSession(), plain))).toEqual([["s", "a", "b"], []])
  const unknown = aSession({ id: "new" })
  // Unlike a fresh copy, activity does add a session that the list did not have.
  expect(idsOf(bumpSessionInListCache(list, unknown, plain))).toEqual([["new", "a", "b"], ["s"]])
  // A pinned session that is not listed stays out, and the list keeps its identity.
  expect(bumpSessionInListCache(list, { ...unknown, ...pinned }, plain)).toBe(list)
})

/**
 * The page's own copy, made with key "k". The confirmed session below has the same key but the id
 * "s", so the key is what ties the two together.
 */
const own = createOptimisticSession("p", "k", "local")
it.each<{ when: string; list: SessionList; confirmed?: Partial<CodeSession>; ids: string[][] }>([
  { when: "takes the place of the page's own", list: aList([others[0]!, own]), ids: [["a", "s"]] },
  {
    when: "does not belong there any more",
    list: aList([others[0]!, own]),
    confirmed: { isArchived: true },
    ids: [["a"]]
  },
  {
    when: "is there already, twice",
    list: aList([others[0]!, { ...own, id: "s" }], [{ ...own, id: "s" }, others[1]!]),
    ids: [["a", "s"], ["b"]]
  },
  { when: "comes first", list: aList([others[0]!]), ids: [["s", "a"]] }
])("a new session, confirmed, $when", ({ list, confirmed, ids }) => {
  const queryClient = new QueryClient()
  cacheList(queryClient, list)
  const archived = { includeArchived: true }
  // The same list also serves as the one that includes archived sessions, from which the archived
  // case must not drop out.
  cacheList(queryClient, list, "all", archived)
  setSessionByIdData(queryClient, own, own)
  const session = aSession({ idempotencyKey: "k", ...confirmed })
  replaceSessionInCache(queryClient, own.id, session)
  expect(idsOf(getSessionsListCache(queryClient, "p", "all"))).toEqual(ids)
  const all = getSessionsListCache(queryClient, "p", "all", archived)
  // In every case one copy is left here, also where the session stood twice or was not listed at
  // all.
  expect(all!.pages.flatMap(({ items }) => items).filter(({ id }) => id === "s")).toEqual([session])
  // A list that was never cached must not come into being through the replacement.
  expect(getSessionsListCache(queryClient, "p", "ongoing")).toBeUndefined()

  // The page's own copy arrives late. Where the confirmed one with the same key is listed, nothing
  // changes; in the archived case no such copy is left, so the own one goes in front.
  addSessionToListCache(queryClient, own, "all")
  expect(idsOf(getSessionsListCache(queryClient, "p", "all"))?.flat()).toEqual(
    confirmed ? [own.id, "a"] : ids.flat()
  )
})

it("finds a session by the id that it had at first, and in its own project only", () => {
  const queryClient = new QueryClient()
  const session = aSession({ idempotencyKey: "k" })
  cacheList(queryClient, aList(others, [session]))
  // No session is stored under this id; it is derived from the key of the listed one.
  expect(findSessionInCache(queryClient, getOptimisticSessionId("k"))).toBe(session)
  expect(findSessionInCache({ queryClient }, "s", "p")).toBe(session)
  // The by-id copy now says "q" while the list of "p" still shows the session. The by-id copy
  // wins, so "p" no longer has it.
  setSessionByIdData(queryClient, session, { ...session, projectId: "q" })
  expect(findSessionInCache(queryClient, "s", "p")).toBeUndefined()
})

it("leaves a deleted session in no list that a page can show", () => {
  const queryClient = new QueryClient()
  const session = aSession({ agentName: "tester", isArchived: true, ...pinned })
  // Every kind of list is cached twice, with and without the agent's name, because the deletion
  // has to reach both.
  const targets = SESSION_LIST_CACHE_TARGETS.flatMap(({ filter, options }) => [
    { filter, options },
    { filter, options: { ...options, agentName: "tester" } }
  ])
  for (const { filter, options } of targets) {
    cacheList(queryClient, aList(others, [session]), filter, options)
  }
  setPinnedSessionsInfiniteData(queryClient, aList([session]))
  removeDeletedSessionFromCache(queryClient, session)
  // Searches whatever is cached under the sessions path, so a list that the removal overlooked
  // would turn up here.
  const found = queryClient
    .getQueriesData<SessionList>(codeTrpcKeys.sessions.pathFilter())
    .filter(([, list]) => idsOf(list)?.flat().includes("s"))
  expect(found).toEqual([])
})

// With a further page the deleted session may stand there, and an unpinned companion may have been
// filed under it; both call for another read. A complete list with nothing else in it does not.
it.each([
  { when: "outside of what is loaded", pages: [[]], nextCursor: "1", isReadAgain: true },
  {
    when: "with others filed under it",
    pages: [[aSession(pinned), others[0]!]],
    isReadAgain: true
  },
  { when: "alone", pages: [[aSession(pinned)]], isReadAgain: false }
])("reads pinned sessions again after one was deleted: $isReadAgain, $when", (row) => {
  const queryClient = new QueryClient()
  const list = aList(...row.pages)
  const pages = list.pages.map((page) => ({ ...page, nextCursor: row.nextCursor ?? null }))
  setPinnedSessionsInfiniteData(queryClient, { ...list, pages })
  cacheList(queryClient, aList([]))
  // In the first row no cache has the session, so that it was pinned is known from the target
  // alone.
  removeDeletedSessionFromCache(queryClient, aSession(pinned))
  // No component observes these queries, so with data present a query is stale here just when it
  // was invalidated.
  const isRead = (filter: object) =>
    queryClient
      .getQueryCache()
      .find(filter as never)!
      .isStale()
  const { sessions } = codeTrpcKeys
  expect(isRead(sessions.listPinned.infiniteQueryFilter({}))).toBe(row.isReadAgain)
})

it("counts no fewer sessions than none", () => {
  const queryClient = new QueryClient()
  const queryKey = codeTrpcKeys.sessions.count.queryKey({ projectId: "p" })
  // No count is cached yet, so it stays unknown and the change is 0, not 1.
  expect(adjustSessionsCountCache(queryClient, "p", 1)).toBe(0)
  queryClient.setQueryData(queryKey, { count: 1 })
  // 1 - 3 would be -2; the count stops at 0, so the real change is -1. The next call finds 0 and
  // changes nothing.
  expect(adjustSessionsCountCache(queryClient, "p", -3)).toBe(-1)
  expect(adjustSessionsCountCache(queryClient, "p", -1)).toBe(0)
  expect(queryClient.getQueryData(queryKey)).toEqual({ count: 0 })
})

it("moves a session out of the lists of the project that it was in", () => {
  const queryClient = new QueryClient()
  cacheList(queryClient, aList(others, [aSession()]))
  const moved = aSession({ projectId: "q" })
  // The moved copy already names "q", so the project it came from has to be found through the list
  // that still shows it.
  expect(getKnownMovedSessionSources(queryClient, moved, undefined)).toEqual({
    projectIdsToRemoveSessionFromLists: ["p"],
    sourceProjectIdToAdjustSessionCount: "p"
  })
  setMovedSessionInCache(queryClient, "p", moved)
  expect(idsOf(getSessionsListCache(queryClient, "p", "all"))).toEqual([["a", "b"], []])
  // The by-id entry holds the moved copy itself, although no list of "q" is cached.
  expect(findSessionInCache(queryClient, "s")).toBe(moved)
})

it("reads again only what a change can have touched", async () => {
  const queryClient = new QueryClient()
  const { sessions } = codeTrpcKeys
  const batches = [["s", "a"], ["a"]].map((sessionIds) =>
    sessions.listArtifactsBySessions.queryKey({ sessionIds })
  )
  for (const queryKey of batches) queryClient.setQueryData(queryKey, { artifacts: [] })
  const isInvalidated = (queryKey: readonly unknown[]) =>
    queryClient.getQueryState(queryKey)!.isInvalidated
  await rerunArtifactsBatchesContaining(queryClient, "s")
  // The batch that was read for "a" alone is left as it was.
  expect(batches.map(isInvalidated)).toEqual([true, false])

  const subagents = sessions.listSubagents.queryKey({ sessionId: "s" })
  queryClient.setQueryData(subagents, { subagents: [] })
  setSessionByIdData(queryClient, { id: "s" }, aSession())
  const detail = sessions.byId.queryKey({ id: "s" })
  // The cached parent does not have a waiting subagent, so false is no news: the subagents are
  // read again, but the parent's own entry is not.
  applySubagentChange(queryClient, "s", false)
  expect([subagents, detail].map(isInvalidated)).toEqual([true, false])
  // Now the cached flag and the news differ, which makes the parent's entry out of date too.
  applySubagentChange(queryClient, "s", true)
  expect(isInvalidated(detail)).toBe(true)
})
