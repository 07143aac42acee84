/*
 * Checks that optimistic changes to cached sessions show at once and can be taken back without
 * harm to later writes. A real query client is filled with one project, a change is applied, and
 * the record it returns is handed to the rollback. In between, some cases write as the service
 * would, with a live copy, a deletion or a confirmed session. The expectations compare the ids
 * page by page, the count, and the copies found by id.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import type { CodeSession, Loop } from "#shared/service/code/sessions.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { createOptimisticSession } from "../model/sessionRecords.ts"
import {
  bumpAndActivateSessionCacheWithRollback,
  bumpSessionCacheAfterAcceptedInteraction
} from "./bumpSession.ts"
import {
  getSessionsListCache,
  setPinnedSessionsInfiniteData,
  setSessionsListCache
} from "./cacheEntries.ts"
import { computeMonotonicBumpedAt } from "./computeMonotonicBumpedAt.ts"
import { aList, aSession, cacheList, idsOf } from "./examples/aSession.ts"
import { findSessionInCache } from "./findSession.ts"
import {
  applySessionCacheUpdateWithRollback,
  unarchiveSessionInCache,
  updateSessionInCache
} from "./optimisticUpdates.ts"
import { rollbackSessionCacheUpdate } from "./rollbackSessionCacheUpdate.ts"
import { emptySessionCacheUpdate } from "./SessionCacheUpdate.ts"
import { createSessionFieldRollbacks, type SessionFieldsUpdate } from "./sessionFields.ts"
import { reconcileSessionInCache, replaceSessionInCache } from "./writeSession.ts"

/**
 * A fixed clock: `at(5)` is five seconds after noon, and `at(0.001)` one millisecond after it.
 */
const time = Date.parse("2026-05-04T12:00:00.000Z")
const at = (seconds: number): string => new Date(time + seconds * 1000).toISOString()
/**
 * Sorted with the latest first: "a" at noon, "b" one second and "c" two seconds before it.
 */
const others = ["a", "b", "c"].map((id, place) => aSession({ id, bumpedAt: at(-place) }))
/**
 * The cast to a tuple spares the uses below a check for undefined.
 */
const [first, second, third] = others as [CodeSession, CodeSession, CodeSession]

/** A project that lists the session on its second page, between two others. */
function aProject(session = aSession({ title: "Before" })) {
  const queryClient = new QueryClient()
  // The same sessions are cached twice, once in the plain list and once in the list that includes
  // archived ones, so a change can affect one and spare the other.
  cacheList(queryClient, aList([first], [second, session, third]))
  cacheList(queryClient, aList([first], [second, session, third]), "all", { includeArchived: true })
  const count = codeTrpcKeys.sessions.count.queryKey({ projectId: "p" })
  // Three others and the session itself make 4.
  queryClient.setQueryData(count, { count: 4 })
  // Reads the cache at every call, so `ids` and `listed` show the present state and not the one at
  // set-up.
  const list = () => getSessionsListCache(queryClient, "p", "all")
  return {
    queryClient,
    ids: () => idsOf(list()),
    listed: () =>
      list()
        ?.pages.flatMap(({ items }) => items)
        .find(({ id }) => id === "s"),
    count: () => queryClient.getQueryData(count)?.count
  }
}
/**
 * The ids page by page. The session stands on the second page at place 1, and a rollback has to
 * find both again.
 */
const asBefore = [["a"], ["b", "s", "c"]]

it("gives a time later than that of all sessions but pinned ones", () => {
  const queryClient = new QueryClient()
  const pinned = aSession({ id: "pinned", bumpedAt: at(3600), pinnedAt: at(0) })
  cacheList(queryClient, aList([aSession({ id: "a", bumpedAt: at(5) }), pinned]))
  const bumpedAt = (session: CodeSession) => computeMonotonicBumpedAt(queryClient, session, time)
  // The latest unpinned session is at 5 seconds, so the result is one millisecond later. The
  // pinned one, an hour ahead, does not count.
  expect(bumpedAt(aSession({ bumpedAt: at(0) }))).toBe(at(5.001))
  // Project "q" has no cached list and "?" is no date, so what remains is the time passed in.
  expect(bumpedAt(aSession({ bumpedAt: "?", projectId: "q" }))).toBe(at(0))
})

// Archiving or pinning takes the session out of the plain list, while a title leaves it in its
// place. An explicit undefined is a change too, and must be taken back like any other.
it.each<{ what: string; update: SessionFieldsUpdate; shown: readonly string[][] }>([
  { what: "a title", update: { title: "After" }, shown: asBefore },
  { what: "no title", update: { title: undefined }, shown: asBefore },
  { what: "an archived session", update: { isArchived: true }, shown: [["a"], ["b", "c"]] },
  { what: "a pinned session", update: { pinnedAt: at(0) }, shown: [["a"], ["b", "c"]] }
])("shows $what at once, and takes it back", ({ update, shown }) => {
  const { queryClient, ids, listed } = aProject()
  const before = listed()
  const record = updateSessionInCache(queryClient, "p", "s", update)
  expect(ids()).toEqual(shown)
  // The copy found by id must carry the change even when the plain list has dropped the session.
  expect(findSessionInCache(queryClient, "s")).toMatchObject(update)
  rollbackSessionCacheUpdate(queryClient, record)
  expect(ids()).toEqual(asBefore)
  expect(listed()).toEqual(before)
  expect(findSessionInCache(queryClient, "s")).toEqual(before)
})

it("never takes back what was written since", () => {
  const { queryClient, listed } = aProject()
  // Kept apart from the array in the live copy: the two are equal in content but are different
  // objects.
  const loops: Loop[] = []
  const record = updateSessionInCache(queryClient, "p", "s", {
    title: "Mine",
    loops,
    isUnseen: true
  })
  // Built from the updated copy, so `isUnseen` is still the optimistic true here.
  const live = { ...listed()!, title: "Theirs", loops: [] }
  reconcileSessionInCache(queryClient, live)
  rollbackSessionCacheUpdate(queryClient, record)
  // "Theirs" is no longer the optimistic title and stays. `isUnseen` still has the value the
  // update gave it, so it goes back to false.
  expect(listed()).toEqual({ ...live, isUnseen: false })
})

it("leaves a session deleted that was deleted while its change was on its way", () => {
  const { queryClient, ids, count } = aProject()
  const record = updateSessionInCache(queryClient, "p", "s", { isArchived: true })
  const target = { id: "s", projectId: "p" }
  // Removes the by-id entry and the listed copies, which leaves the older record no session to
  // restore its field on.
  applySessionCacheUpdateWithRollback(queryClient, { operation: "delete", data: target })
  rollbackSessionCacheUpdate(queryClient, record)
  expect(ids()).toEqual([["a"], ["b", "c"]])
  expect(findSessionInCache(queryClient, "s")).toBeUndefined()
  // The deletion took 4 down to 3, and taking back the archiving must not raise it again.
  expect(count()).toBe(3)
})

it("brings a session to the front while it works, and back when it does not", () => {
  const { queryClient, ids, listed } = aProject()
  const record = bumpAndActivateSessionCacheWithRollback(queryClient, "s", time)
  expect(ids()).toEqual([
    ["s", "a"],
    ["b", "c"]
  ])
  // "a" already stands at the time passed in, so the session gets one millisecond more in order to
  // be the latest.
  expect(listed()).toMatchObject({ status: "active", bumpedAt: at(0.001) })
  // An object that holds the client is accepted as well as the client itself.
  rollbackSessionCacheUpdate({ queryClient }, record)
  expect(ids()).toEqual(asBefore)
  expect(listed()).toEqual(aSession({ title: "Before" }))

  // A session that is already active still gets a snapshot, but ends at exactly the given time,
  // without the extra millisecond.
  const active = aProject(aSession({ status: "active" }))
  const bump = bumpAndActivateSessionCacheWithRollback(active.queryClient, "s", time)
  expect(bump.sessionSnapshots).toHaveLength(1)
  bumpSessionCacheAfterAcceptedInteraction(active.queryClient, "s", time)
  expect(active.listed()!.bumpedAt).toBe(at(0))
})

it("shows an unarchived session in the lists that had left it out", () => {
  const archived = aSession({ isArchived: true })
  const { queryClient, ids } = aProject(archived)
  // Overwrites the plain list, which `aProject` had filled with the archived session too. The list
  // that includes archived ones still has it.
  cacheList(queryClient, aList([first]))
  const record = unarchiveSessionInCache(queryClient, "p", "s")
  expect(ids()).toEqual([["s", "a"]])
  const all = getSessionsListCache(queryClient, "p", "all", { includeArchived: true })
  // The list that had the session all along keeps it in its place and gets no second copy.
  expect(idsOf(all)).toEqual(asBefore)
  rollbackSessionCacheUpdate(queryClient, record)
  expect(ids()).toEqual([["a"]])
})

it("puts a session back whole whose deletion was refused", () => {
  const { queryClient, ids, listed, count } = aProject()
  const before = listed()
  const data = { id: "s", projectId: "p" }
  const record = applySessionCacheUpdateWithRollback(queryClient, { operation: "delete", data })
  expect([ids(), count()]).toEqual([[["a"], ["b", "c"]], 3])
  // A write to a neighbour while the deletion is pending. Putting back the old list as a whole
  // would lose this title.
  reconcileSessionInCache(queryClient, { ...third, title: "Renamed meanwhile" })
  rollbackSessionCacheUpdate(queryClient, record)
  expect([ids(), count(), listed()]).toEqual([asBefore, 4, before])
  expect(findSessionInCache(queryClient, "c")?.title).toBe("Renamed meanwhile")
})

it("moves a session and its count to another project, and back", () => {
  const { queryClient, ids, count, listed } = aProject()
  // An empty list must be cached for "q", or there would be nothing in which the moved session
  // could show.
  setSessionsListCache(queryClient, "q", "all", aList([]))
  const there = () => idsOf(getSessionsListCache(queryClient, "q", "all"))
  const data = { session: listed()!, projectId: "q" }
  const record = applySessionCacheUpdateWithRollback(queryClient, { operation: "move", data })
  // The count is that of "p", which goes from 4 to 3 and back to 4 with the rollback.
  expect([ids(), there(), count()]).toEqual([[["a"], ["b", "c"]], [["s"]], 3])
  rollbackSessionCacheUpdate(queryClient, record)
  expect([ids(), there(), count()]).toEqual([asBefore, [[]], 4])
  expect(findSessionInCache(queryClient, "s")?.projectId).toBe("p")
})

// Adding takes the count from 4 to 5. If the session was never made, the rollback returns it to 4;
// if it was, 5 is right and must stay.
it.each([
  { when: "was never made", isMade: false, count: 4 },
  { when: "was made all the same", isMade: true, count: 5 }
])("forgets a new session that $when", ({ isMade, count: expected }) => {
  const { queryClient, ids, count } = aProject()
  const session = createOptimisticSession("p", "k", "local")
  const data = { session }
  const record = applySessionCacheUpdateWithRollback(queryClient, { operation: "add", data })
  expect([ids()?.[0], count()]).toEqual([[session.id, "a"], 5])
  // Swaps the optimistic id for "made". The rollback looks for the optimistic id, so it finds
  // neither a listed copy to remove nor a by-id entry that would let it lower the count.
  if (isMade) replaceSessionInCache(queryClient, session.id, { ...session, id: "made" })
  rollbackSessionCacheUpdate(queryClient, record)
  expect([ids()?.[0], count()]).toEqual([isMade ? ["made", "a"] : ["a"], expected])
})

it("changes nothing of a session that is shown among the pinned ones", () => {
  const { queryClient, listed } = aProject()
  setPinnedSessionsInfiniteData(queryClient, aList([aSession()]))
  const record = updateSessionInCache(queryClient, "p", "s", { title: "After" })
  // Compared by identity: the shared empty record tells that there is nothing to take back.
  expect(record).toBe(emptySessionCacheUpdate)
  expect(listed()!.title).toBe("Before")
})

it("records only the fields that an update names", () => {
  const update = { title: undefined, pinnedAt: null }
  const session = aSession({ title: "Before", pinnedAt: at(0) })
  // `title` is recorded although its new value is undefined, because the key is present. The order
  // of the result is not that of the update, which names `title` first.
  expect(createSessionFieldRollbacks(session, update)).toEqual([
    { field: "pinnedAt", before: at(0), optimistic: null },
    { field: "title", before: "Before", optimistic: undefined }
  ])
})
