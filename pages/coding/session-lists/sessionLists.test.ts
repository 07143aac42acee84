/*
 * Holds the rules of the session lists in tables of cases and small caches built by hand. Where
 * cached data matters, a test makes its own QueryClient, fills it, lets a notification or a single
 * function work on it, and reads the result back, so nothing cached leaks into the next test. The
 * count of open session pages is kept outside any client, so its test has to reset it at the end.
 * Several tests compare identity or order and not just content, because rendering depends on both.
 */
import { QueryClient, QueryObserver } from "@tanstack/react-query"
import { expect, it, onTestFinished } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { codeTrpcKeys } from "../../service/code-procedures/index.ts"
import { aList, aSession, cacheList } from "../session-records/caches/examples/aSession.ts"
import {
  getPinnedSessionsCache,
  getSessionsListCache,
  setPinnedSessionsInfiniteData,
  setSessionsListCache
} from "../session-records/index.ts"
import type { OptimisticMessageMetadata } from "../session-records/index.ts"
import {
  isSessionPageOpen,
  openSessionPage,
  resetOpenSessionPages
} from "./actions/openSessionPages.ts"
import { stageOptimisticMessageForMutation } from "./actions/stageOptimisticMessage.ts"
import { startedSessionsLikelyArchivedWith } from "./actions/startedSessionsLikelyArchivedWith.ts"
import { applyNotification } from "./lists/applyNotification.ts"
import { createListedSessionsStore } from "./lists/ListedSessionsStore.ts"
import { selectListedSessions } from "./lists/selectListedSessions.ts"
import { shareSessionList } from "./lists/shareSessionList.ts"
import { orderRecentSessions, recordVisit } from "./recent/recentSessions.ts"
import { sessionTreePullRequests, storeBatchedSessionArtifacts } from "./results/pullRequests.ts"
import { getSessionRowIndicator } from "./rows/getSessionRowIndicator.ts"
import { sessionIdsEndedBy } from "./trees/treeFolds.ts"

const pinned = { pinnedAt: "2026-05-04T10:00:00.000Z" }
const asking = { status: "blocked", waitKind: "question" } as const
/**
 * Has the same status as the one above; waitKind alone makes the difference between a question and
 * a session that is done for now.
 */
const resting = { status: "blocked", waitKind: "idle" } as const

// Several cases set two signs at once to fix which one wins: a lock beats a question, a question
// beats unseen news, and running work beats unseen news too. Being selected hides news, but not a
// waiting subagent.
it.each<{
  when: string
  session: Partial<CodeSession>
  isSelected?: boolean
  isHeldUnseen?: boolean
  shown: unknown
}>([
  {
    when: "is locked, and asks something",
    session: { ...asking, readOnlyReason: "other_owner" },
    shown: { type: "locked", reason: "other_owner" }
  },
  { when: "asks something, unseen", session: { ...asking, isUnseen: true }, shown: "question" },
  {
    when: "has a waiting subagent",
    session: { status: "active", hasWaitingSubagent: true },
    shown: "question"
  },
  {
    when: "is open and has a waiting subagent",
    session: { status: "active", hasWaitingSubagent: true },
    isSelected: true,
    shown: "question"
  },
  { when: "works, unseen", session: { status: "active", isUnseen: true }, shown: "activity" },
  { when: "has news", session: { ...resting, isUnseen: true }, shown: "unseen" },
  {
    when: "is open with news",
    session: { ...resting, isUnseen: true },
    isSelected: true,
    shown: undefined
  },
  {
    when: "is open, and marked as unread",
    session: { ...resting, isUnseen: true },
    isSelected: true,
    isHeldUnseen: true,
    shown: "unseen"
  },
  {
    when: "has asked in words",
    session: { ...resting, isAwaitingAnswer: true },
    shown: "awaiting_answer"
  },
  {
    when: "will begin again",
    session: {
      ...resting,
      loops: [{ id: "l", prompt: "", intervalSeconds: 60, cron: null, nextFireAt: null }]
    },
    shown: "loop"
  }
])("shows of a session that $when: $shown", ({ session, shown, ...row }) => {
  // The defaults come first, so a case names just what differs. No case turns isUnseenEnabled on,
  // and news is still expected to show as unseen.
  const state = { isSelected: false, isUnseenEnabled: false, isHeldUnseen: false, ...row }
  expect(getSessionRowIndicator({ ...state, session: aSession(session) })).toEqual(shown)
})

/**
 * A list that is not cached stays undefined, so it cannot pass for an empty one.
 */
const ids = (list: ReturnType<typeof getPinnedSessionsCache>) =>
  list && selectListedSessions(list).map(({ id }) => id)

/** Its own lists in two projects, and the pinned ones. */
function aCache() {
  const queryClient = new QueryClient()
  const [a, b] = [
    aSession({ id: "a" }),
    aSession({ id: "b", bumpedAt: "2026-05-04T09:00:00.000Z" })
  ]
  // Goes to project p, which is also the id of the pinned session further down; the two have
  // nothing to do with each other.
  cacheList(queryClient, aList([a, b]))
  // Cached though empty, so that a session moved to project q has a list to turn up in.
  setSessionsListCache(queryClient, "q", "all", aList([]))
  setPinnedSessionsInfiniteData(queryClient, aList([aSession({ id: "p", ...pinned })]))
  const tell = (type: "session_updated" | "session_deleted", data: CodeSession) =>
    applyNotification(queryClient, { type, id: "n", timestamp: 0, data })
  // The order is project p, project q, pinned. The expected lists in the table of notifications
  // follow it.
  const shown = () => [
    ids(getSessionsListCache(queryClient, "p", "all")),
    ids(getSessionsListCache(queryClient, "q", "all")),
    ids(getPinnedSessionsCache(queryClient))
  ]
  return { queryClient, a, b, tell, shown }
}

it.each([
  { source: "local", readAgain: ["hosts", "project", "other"] },
  { source: "cloud", readAgain: ["project"] }
] as const)("reads again what it lacked when $source is back: $readAgain", async (row) => {
  // Without this the rejected query would be tried again with growing delays, and the prefetch
  // would wait for all of them.
  const queryClient = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const { hosts, projects } = codeTrpcKeys
  const keys = {
    hosts: hosts.list.queryKey({}),
    project: projects.byId.queryKey({ id: "p" }),
    other: projects.byId.queryKey({ id: "q" })
  }
  // prefetchQuery swallows the rejection and leaves the query failed and without data. That is why
  // this one is read again for either source, while the two that succeeded are read again just for
  // the local one.
  await queryClient.prefetchQuery({
    queryKey: keys.project,
    queryFn: () => Promise.reject(new Error("Not yet"))
  })
  await queryClient.prefetchQuery({ queryKey: keys.hosts, queryFn: () => "The cloud alone" })
  await queryClient.prefetchQuery({ queryKey: keys.other, queryFn: () => "Q" })
  const data = { source: row.source, isReachable: true }
  applyNotification(queryClient, { type: "source_changed", id: "n", timestamp: 0, data })
  // Nobody observes these queries, so an invalidation marks them without fetching, and the mark
  // can still be read here.
  const isRead = ([, queryKey]: [string, readonly unknown[]]) =>
    queryClient.getQueryState(queryKey)?.isInvalidated
  // Keeps the order of keys, so readAgain in the table must name hosts, project and other in that
  // order.
  const readAgain = Object.entries(keys).filter(isRead)
  expect(readAgain.map(([name]) => name)).toEqual(row.readAgain)
})

// A plain invalidation is not enough here: while a query has no data yet, the query library joins
// the fetch under way instead of starting another. The answer given without this machine would
// then stay.
it("asks anew for a first list that was asked for without this machine", async () => {
  const queryClient = new QueryClient()
  const queryKey = codeTrpcKeys.projects.list.queryKey({})
  const answers = [Promise.withResolvers<string>(), Promise.withResolvers<string>()]
  const asked: string[] = []
  const list = new QueryObserver(queryClient, {
    queryKey,
    // push returns the new length, so the first call waits for answers[0] and the second for
    // answers[1]. A third call would find no promise and throw.
    queryFn: () => answers[asked.push("again") - 1]!.promise
  })
  // Subscribing starts the first fetch and makes the query an active one. The subscription ends
  // with the test, even when it fails.
  onTestFinished(list.subscribe(() => {}))
  const data = { source: "local", isReachable: true } as const
  applyNotification(queryClient, { type: "source_changed", id: "n", timestamp: 0, data })
  // The outdated answer arrives after the notification and before the good one, so the test fails
  // if it is the one that lasts.
  answers[0]!.resolve("The cloud alone")
  answers[1]!.resolve("Both")
  await expect.poll(() => queryClient.getQueryData(queryKey)).toBe("Both")
})

/**
 * Two hours after the 09:00 of b in aCache, enough to lift b above a.
 */
const later = "2026-05-04T11:00:00.000Z"
// Each case gives the lists of project p, project q and the pinned ones after one update. A
// session has to leave its old list as well as enter the new one: b moved to q gives [a], [b],
// [p]. A subagent's session enters none.
it.each<{ when: string; data: Partial<CodeSession>; lists: readonly (readonly string[])[] }>([
  { when: "was active", data: { id: "b", bumpedAt: later }, lists: [["b", "a"], [], ["p"]] },
  { when: "is new", data: { id: "c", bumpedAt: later }, lists: [["c", "a", "b"], [], ["p"]] },
  { when: "was moved", data: { id: "b", projectId: "q" }, lists: [["a"], ["b"], ["p"]] },
  { when: "was pinned", data: { id: "b", ...pinned }, lists: [["a"], [], ["p", "b"]] },
  { when: "was unpinned", data: { id: "p", bumpedAt: later }, lists: [["p", "a", "b"], [], []] },
  { when: "was archived", data: { id: "b", isArchived: true }, lists: [["a"], [], ["p"]] },
  {
    when: "is a subagent's",
    data: {
      id: "c",
      lineage: {
        relation: "subagent",
        parentSessionId: "a",
        rootSessionId: "a",
        agentPath: "helper"
      }
    },
    lists: [["a", "b"], [], ["p"]]
  }
])("hears of a session that $when", ({ data, lists }) => {
  const { tell, shown } = aCache()
  tell("session_updated", aSession(data))
  // Which list holds what is compared without regard to order, so the place of b beside p among
  // the pinned ones is left open.
  expect(shown().map((listed) => listed?.toSorted())).toEqual(
    lists.map((listed) => listed.toSorted())
  )
  // For project p the order counts too: the session with the latest bumpedAt comes first.
  expect(shown()[0]).toEqual(lists[0])
})

it("tells only of another set of listed sessions", () => {
  const { queryClient, a, b, tell } = aCache()
  const store = createListedSessionsStore(queryClient)
  const sets: ReadonlySet<string>[] = []
  // Reads the ids when the listener is called, so each entry is the set as the subscriber would
  // find it.
  const stop = store.subscribe(() => sets.push(store.readListedIds()))
  tell("session_updated", { ...a, title: "Another title" })
  // The new title can be read, yet it must not wake the subscriber: the set of ids is the same as
  // before. The single entry expected at the end comes from the deletion of b.
  expect(store.readSessions().find(({ id }) => id === "a")?.title).toBe("Another title")
  tell("session_deleted", b)
  stop()
  // Happens after the subscription has ended. If it were still heard, a second set with p alone
  // would follow.
  tell("session_deleted", a)
  return expect.poll(() => sets.map((set) => [...set].toSorted())).toEqual([["a", "p"]])
})

it("keeps the records of sessions that only have another place", () => {
  const [a, b, c] = ["a", "b", "c"].map((id) => aSession({ id }))
  const known = aList([a!, b!], [c!])
  // The clone has equal content but new objects throughout, so the toBe checks below pass only if
  // the known records were put back in their place.
  const fresh = structuredClone(aList([c!, a!], [{ ...b!, title: "New" }]))
  const { pages } = shareSessionList(known, fresh) as typeof known
  // c has come from the second page to the first, and a from the first place to the second.
  // Records are matched across pages, not by position.
  expect(pages[0]!.items[0]).toBe(c)
  expect(pages[0]!.items[1]).toBe(a)
  // b has changed, so the fresh record has to win over the known one.
  expect(pages[1]!.items[0]!.title).toBe("New")
  // When nothing differs, the whole list keeps its identity, not just its records.
  expect(shareSessionList(known, structuredClone(known))).toBe(known)
})

it("guesses what is archived along, through others and once", () => {
  const { queryClient } = aCache()
  // From a the trail goes to 1, then 2, then back to a, which must neither loop nor name a itself.
  // The pinned 3 stays out although a has started it.
  const started = [
    aSession({ id: "1", startedBySessionId: "a" }),
    aSession({ id: "2", startedBySessionId: "1" }),
    aSession({ id: "3", startedBySessionId: "a", ...pinned }),
    aSession({ id: "a", startedBySessionId: "2" })
  ]
  cacheList(queryClient, aList(started))
  // Puts the same sessions in a second list, so that each is found twice but may be named once.
  cacheList(queryClient, aList(started), "all", { includeArchived: true })
  expect(startedSessionsLikelyArchivedWith(queryClient, "p", "a")).toEqual(["1", "2"])
})

/**
 * The id holds the session as well, so one pull request found by two sessions has two ids and a
 * shared externalKey.
 */
const anArtifact = (sessionId: string, externalKey: string): SessionArtifact => ({
  id: `${sessionId}-${externalKey}`,
  sessionId,
  externalKey,
  kind: "pull_request",
  provider: "github",
  externalUrl: `https://example.test/${externalKey}`,
  discoveredAt: later,
  viewedAt: null
})

const keyOf = (sessionId: string) => codeTrpcKeys.sessions.listArtifacts.queryKey({ sessionId })

it("gives each session its pull requests, but none that are older than what it has", () => {
  const queryClient = new QueryClient()
  const fresh = { artifacts: [anArtifact("a", "fresh")], nextCursor: null }
  // Stored at 2000, while the batch below was asked for at 1000: its answer for a is older and
  // must be dropped.
  queryClient.setQueryData(keyOf("a"), fresh, { updatedAt: 2000 })
  storeBatchedSessionArtifacts(queryClient, {
    sessionIds: ["a", "b", "c"],
    artifacts: [anArtifact("a", "old"), anArtifact("b", "1")],
    requestedAt: 1000
  })
  const keys = ["a", "b", "c"].map((id) =>
    queryClient.getQueryData(keyOf(id))?.artifacts.map(({ externalKey }) => externalKey)
  )
  // c was asked about and had nothing, so it gets an empty list instead of staying unknown.
  expect(keys).toEqual([["fresh"], ["1"], []])
})

it("shows a pull request of several sessions once", () => {
  const lists = [[anArtifact("b", "1"), anArtifact("b", "2")], [anArtifact("c", "2")]]
  const shown = sessionTreePullRequests([anArtifact("a", "1")], lists)
  // The first to show a pull request keeps it, starting with the session's own: b-1 gives way to
  // a-1, and c-2 to b-2.
  expect(shown.map(({ id }) => id)).toEqual(["a-1", "b-2"])
})

it("counts the pages that show a session", () => {
  const [first, second] = [openSessionPage("s"), openSessionPage("s")]
  first()
  // Closing twice counts once. Two pages are open, so the count goes from 2 to 1 and not to 0.
  first()
  expect(isSessionPageOpen("s")).toBe(true)
  second()
  expect(isSessionPageOpen("s")).toBe(false)
  const before = openSessionPage("s")
  resetOpenSessionPages()
  openSessionPage("s")
  // This page was opened before the reset. Closing it late must not take away the one opened
  // since.
  before()
  expect(isSessionPageOpen("s")).toBe(true)
  resetOpenSessionPages()
})

it("keeps on the page what only the page needs of a message", () => {
  const staged = new Map<string, OptimisticMessageMetadata>()
  const attachments = [{ resourceId: "f", name: "plan.md" }] as never
  const content = [{ type: "text", text: "Look" }] as const
  const input = { sessionId: "s", content, attachments }
  // The attachments stay in the staged map, and what is sent carries a new idempotencyKey, the key
  // under which the page finds them again.
  const sent = stageOptimisticMessageForMutation(input, staged)
  expect(sent).toEqual({ sessionId: "s", content, idempotencyKey: expect.any(String) })
  expect(staged.get(sent.idempotencyKey)).toEqual({ attachments, content })
})

it("orders sessions by when they were last shown", () => {
  const sessions = ["a", "b", "c", "d"].map((href) => ({ href }))
  // A repeated visit moves to the front instead of being added: [a], [c, a], [b, c, a], then [c,
  // b, a].
  const visits = ["a", "c", "b", "c"].reduce(recordVisit, [] as readonly string[])
  const order = orderRecentSessions(sessions, visits).map(({ href }) => href)
  // d was never visited and comes after all that were.
  expect([visits, order.join("")]).toEqual([["c", "b", "a"], "cbad"])
})

const { setArchived, delete: remove, setPinned } = codeTrpcKeys.sessions
// Every case gets the same answer, in which b was archived along. Just the archiving of a may take
// b from it; the number 1 is no id and is dropped, and variables without an id end nothing.
it.each([
  { name: remove.mutationKey(), variables: { id: "a" }, ids: ["a"] },
  { name: remove.mutationKey(), variables: {}, ids: [] },
  { name: setArchived.mutationKey(), variables: { id: "a", archived: true }, ids: ["a", "b"] },
  { name: setArchived.mutationKey(), variables: { id: "a", archived: false }, ids: [] },
  { name: setPinned.mutationKey(), variables: { id: "a" }, ids: [] }
])("$name of $variables ends $ids", ({ name, variables, ids }) => {
  const mutation = { options: { mutationKey: name }, state: { variables } }
  expect(sessionIdsEndedBy(mutation, { startedSessions: { archived: ["b", 1] } })).toEqual(ids)
})
