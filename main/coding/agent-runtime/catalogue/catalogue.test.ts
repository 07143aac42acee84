/*
 * Checks the catalogue and its helpers for paging, grouping, leases, folders and logs against a
 * fake connection that answers from a table and records the requests. Most history tests share one
 * generated conversation whose page cursors are entry ids, so expected cursors and lengths can be
 * worked out from the number of turns. The catalogue made here has no project stamps, which leaves
 * its sessions to be placed by folder.
 */
import { expect, it } from "vitest"
import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"
import { groupSessions } from "#shared/service/code/groupSessions.ts"
import { AppServerResponseError } from "../connection/failures.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { windowStart } from "./latestState.ts"
import { compareByActivity, unfilteredGroupBoundary } from "./listedGroups.ts"
import { mostSpecificProjectId } from "./mostSpecificProjectId.ts"
import { OlderHistory } from "./OlderHistory.ts"
import { paginate, paginateNewest } from "./pagination.ts"
import { readSessionLog } from "./readSessionLog.ts"
import { SessionCatalogue, type ListedAttachedSession } from "./SessionCatalogue.ts"
import { withLeaseUpdates } from "./withLeaseUpdates.ts"

type Answer = (params: any) => unknown

/** Answers by method, and keeps what was asked. */
function aConnection(answers: Readonly<Record<string, Answer>>) {
  const asked: { readonly method: string; readonly params: any }[] = []
  const connection = {
    requestParsed: async (method: string, params: unknown) => {
      asked.push({ method, params })
      // A method without an answer throws, so a test that passes few answers also proves that
      // nothing else was asked.
      return answers[method]!(params)
    }
  } as unknown as RpcAppServerConnection
  return { connection, asked }
}

/**
 * Every folder belongs to "p1", and the optional hooks are left out, so nothing is hidden or
 * stumbled.
 */
const catalogueOf = (
  connection: RpcAppServerConnection,
  attached: readonly ListedAttachedSession[] = []
) =>
  new SessionCatalogue({
    attachedSessions: () => attached,
    catalogueConnection: async () => connection,
    projectIndexForCwds: async (cwds) => ({
      projectIdsByCwd: new Map(cwds.map((cwd) => [cwd, "p1"]))
    })
  })

const attachedSession = (id: string, session = {}): ListedAttachedSession => ({
  codeSessionId: id,
  projectId: "p1",
  appServerIds: new Set([id]),
  state: publicStateFromReplica(replicaStateFromWire(aState({ session: { id, ...session } })))
})

/** A conversation of turns with two entries each, read page by page from its end. */
function aHistory(turnCount: number, pageSize = 4) {
  // Places count from 0 and times from 1: place 4 is e4, the user's entry of turn t2, created at
  // 5, and e5 is the assistant's entry of the same turn.
  const entries: AppServerHistoryEntry[] = Array.from({ length: turnCount * 2 }, (_, place) => {
    const turnId = `t${Math.floor(place / 2)}`
    const fields = { createdAt: place + 1, updatedAt: place + 1, turnId }
    return anEntry(`e${place}`, "", { ...fields, role: place % 2 === 0 ? "user" : "assistant" })
  })
  // Start and input match the turn's first entry: t2 starts at 5 and names e4.
  const turns = Array.from({ length: turnCount }, (_, place) => ({
    id: `t${place}`,
    status: "completed" as const,
    startedAt: place * 2 + 1,
    inputEntryId: `e${place * 2}`
  }))
  const pageBefore = (cursor?: string) => {
    // A cursor names the first entry that the reader already has, so the page ends just before it.
    // With 20 entries and pages of 4, the cursor e14 gives e10 to e13 and names e10 as the next
    // cursor.
    const end = cursor === undefined ? entries.length : entries.findIndex(({ id }) => id === cursor)
    const page = entries.slice(Math.max(0, end - pageSize), end)
    return { entries: page, cursor: { before: end > pageSize ? page[0]!.id : null } }
  }
  const latest = () => {
    const { entries: history, cursor } = pageBefore()
    const session = { cwd: "/a" }
    // The state comes without turns, so those that a test expects have to come from the turns
    // list.
    return { state: aState({ session, history, historyBeforeCursor: cursor.before, turns: [] }) }
  }
  const answers = {
    "session/state/read": latest,
    "session/history/list": ({ page }: any) => ({ history: pageBefore(page.cursor) }),
    "session/turns/list": () => ({ turns, cursor: { before: null } })
  }
  return { answers, latest }
}

it("counts stored sessions and the open ones as they are now", async () => {
  const { connection, asked } = aConnection({
    "session/list": () => ({ items: [], total: 2, excludedProjects: {} })
  })
  const attached = [attachedSession("a"), attachedSession("b", { archivedAt: 5 })]
  // Two stored sessions and the open "a" make 3. The archived "b" doesn't count, yet its id is
  // still excluded from the stored total.
  expect(await catalogueOf(connection, attached).projectSessionCount("p1", ["/a"])).toBe(3)
  expect(asked[0]?.params).toMatchObject({ excludeSessionIds: ["a", "b"], include: ["total"] })
})

it("asks nothing about no sessions", async () => {
  // The connection has no answers at all, so any request would fail the test.
  const catalogue = catalogueOf(aConnection({}).connection)
  expect([...(await catalogue.listedProjectsOf([]))]).toEqual([])
  expect(await catalogue.listingExtras([])).toEqual({ pullRequests: [] })
})

const holds = (id: string) => (state: ListedAttachedSession["state"]) =>
  state.history.entries.some((entry) => entry.id === id)

it("reads a stored session back to what is looked for, each page once", async () => {
  const { connection, asked } = aConnection(aHistory(10).answers)
  const catalogue = catalogueOf(connection)
  // Both reads run at once on the same session and share its pages.
  const [first, second] = await Promise.all(
    ["e9", "e10"].map((id) => catalogue.readLocalSessionUntil("s1", holds(id)))
  )
  expect(first!.projectId).toBe("p1")
  expect(holds("e9")(first!.state) && holds("e10")(second!.state)).toBe(true)
  const pages = asked.filter(({ method }) => method === "session/history/list")
  // Three requests serve both reads. The one before e10 brings e6 to e9, and with them the e9 that
  // the first read looks for.
  expect(pages.map(({ params }) => params.page.cursor)).toEqual(["e18", "e14", "e10"])
  // A condition that never holds reads back to the beginning: 10 turns with two entries each.
  const all = await catalogue.readLocalSessionUntil("s1", () => false)
  expect(all.state.history).toMatchObject({ cursor: { before: null } })
  expect(all.state.history.entries).toHaveLength(20)
  expect(all.state.turns).toHaveLength(10)
})

it("begins again from the latest state when the place is gone", async () => {
  const { answers } = aHistory(6)
  let isGone = true
  const { connection } = aConnection({
    ...answers,
    "session/history/list": (params) => {
      // History fails until the latest state is read, which is the only way on from the cursor
      // "old". The 12 entries of 6 turns then show that the second attempt reached the beginning.
      if (isGone) throw new AppServerResponseError("stale_cursor", "Gone")
      return answers["session/history/list"](params)
    },
    "session/state/read": () => {
      isGone = false
      return answers["session/state/read"]()
    }
  })
  const attached = attachedSession("s1")
  const history = { ...attached.state.history, cursor: { before: "old" } }
  const local = { ...attached, state: { ...attached.state, history } }
  const read = await catalogueOf(connection).readAttachedSessionUntil(
    local,
    connection,
    () => false
  )
  expect(read.state.history.entries).toHaveLength(12)
})

it("stops at a runtime that names the same page again", async () => {
  const { answers } = aHistory(6)
  const { connection } = aConnection({
    ...answers,
    "session/history/list": () => ({ history: { entries: [], cursor: { before: "e10" } } })
  })
  const reading = catalogueOf(connection).readLocalSessionUntil("s1", () => false)
  await expect(reading).rejects.toThrow("App-server history cursor repeated: e10")
})

it("keeps old pages of the sessions that were used last", async () => {
  const { connection, asked } = aConnection(aHistory(6).answers)
  // Room for two sessions, so the page read for s3 pushes out s1, the least recently used. The
  // limit of 100 entries plays no part, with 4 entries per session.
  const older = new OlderHistory({ sessions: 2, entries: 100 })
  for (const id of ["s1", "s2", "s3"]) {
    await older.readNextPage(older.use(id, "e8"), connection, id)
  }
  expect(older.use("s3", "e8").entries).toHaveLength(4)
  // Using s1 again makes an empty record and sends no request, so the count stays at three.
  expect(older.use("s1", "e8").entries).toEqual([])
  expect(asked).toHaveLength(3)
})

const cwds = async () => ["/a"]

it("pages through stored sessions, with the open ones at their places", async () => {
  const rows = [9, 7, 5, 3].map(
    (bumpedAt) => aState({ session: { id: `s${bumpedAt}`, cwd: "/a", bumpedAt } }).session
  )
  const { connection } = aConnection({
    "session/list": ({ cursor }) => ({
      items: cursor ? rows.slice(2) : rows.slice(0, 2),
      nextCursor: cursor ? null : "2",
      excludedProjects: {}
    })
  })
  const attached = [8, 4].map((bumpedAt) => attachedSession(`open${bumpedAt}`, { bumpedAt }))
  const catalogue = catalogueOf(connection, attached)
  const first = await catalogue.projectSessionsPage("p1", cwds, { limit: 2 })
  // The open session comes on top of the stored rows, so a limit of 2 gives three items. The one
  // bumped at 4 is older than s7 and waits for the next page.
  expect(first.items.map(({ id }) => id)).toEqual(["s9", "open8", "s7"])
  const second = await catalogue.projectSessionsPage("p1", cwds, { cursor: first.nextCursor })
  expect(second.items.map(({ id }) => id)).toEqual(["s5", "open4", "s3"])
  expect(second.nextCursor).toBeNull()
})

const key = (item: string) => item
it("pages through a list", () => {
  const items = ["a", "b", "c", "d", "e"]
  const first = paginate(items, { limit: 2 }, key)
  const second = paginate(items, { limit: 2, cursor: first.nextCursor }, key)
  const third = paginate(items, { limit: 2, cursor: second.nextCursor }, key)
  expect([first.items, second.items, third.items]).toEqual([["a", "b"], ["c", "d"], ["e"]])
  expect(third.nextCursor).toBeNull()
  // With "e" gone, "c" and "d" fill the page exactly, and a full page with nothing behind it has
  // no next cursor.
  expect(paginate(items.slice(0, 4), { limit: 2, cursor: first.nextCursor }, key).nextCursor).toBe(
    null
  )
  const gone = { cursor: first.nextCursor }
  // The item that the cursor stands for is no longer in the list: paginate throws, while
  // paginateNewest returns undefined.
  expect(() => paginate(["a"], gone, key)).toThrow("Pagination cursor no longer exists")
  expect(paginateNewest(["a"], gone, key, true)).toBeUndefined()
  // With true as the last argument, five items for a limit of 5 still give a next cursor, and five
  // for a limit of 6 give no page.
  expect(paginateNewest(items, { limit: 5 }, key, true)?.nextCursor).toBeTruthy()
  expect(paginateNewest(items, { limit: 6 }, key, true)).toBeUndefined()
  expect(paginate([], {}, key)).toEqual({ items: [], nextCursor: null })
})

const row = (id: string, bumpedAt: number, startedBySessionId?: string) => ({
  id,
  bumpedAt: String(bumpedAt),
  createdAt: "0",
  pinnedAt: id === "pinned" ? "1" : null,
  isArchived: id === "archived",
  startedBySessionId
})

it("groups sessions under the one that started them", () => {
  const rows = [
    row("root", 1),
    row("child", 9, "root"),
    row("pinned", 2, "root"),
    row("archived", 3, "root"),
    row("x", 4, "y"),
    row("y", 5, "x")
  ]
  const groupsOf = (pinnedTree: boolean) =>
    groupSessions(rows, compareByActivity, pinnedTree).map(({ sessions }) =>
      sessions.map(({ id }) => id).join(" ")
    )
  // A group stands where its newest session puts it: 9 for the tree of root, 5 for x and y, 3 for
  // the archived one, which leaves its tree. x and y name each other as starter and must still end
  // up in one group.
  expect(groupsOf(false)).toEqual(["child pinned root", "y x", "archived"])
  // With pinnedTree the pinned session forms a group of its own, last because it was bumped at 2.
  expect(groupsOf(true)).toEqual(["child root", "y x", "archived", "pinned"])
})

const listingRow = (sessionId: string, bumpedAt: string, startedBySessionId?: string) => ({
  sessionId,
  bumpedAt,
  startTime: "0",
  pinnedAt: null,
  archivedAt: null,
  startedBySessionId
})

it("knows how far down a list some rows reach", () => {
  const rows = [listingRow("a", "9"), listingRow("root", "5"), listingRow("child", "1", "root")]
  // The last group is root with its child, and its place is that of root, bumped at 5, not that of
  // the lower row bumped at 1.
  expect(unfilteredGroupBoundary(rows, compareByActivity, false)).toMatchObject({ id: "root" })
  expect(unfilteredGroupBoundary([], compareByActivity, false)).toBeUndefined()
})

it("finds where a part of a history can begin", () => {
  // Pages of 6 hold the whole conversation of three turns, e0 to e5.
  const { state } = aHistory(3, 6).latest()
  const entries = state.history!
  // Without an id the part begins at e2, the first entry of t1. For e5 it begins at e4, which
  // opens the same turn, and an id that isn't there gives undefined.
  expect([windowStart(entries), windowStart(entries, "e5"), windowStart(entries, "gone")]).toEqual([
    2,
    4,
    undefined
  ])
})

it("forgets a session that nobody holds any more", () => {
  const held = [{ sessionId: "a", leaseHolder: 1 }]
  const updates = [
    { sessionId: "a", leaseHolder: null },
    { sessionId: "b", leaseHolder: 2 }
  ]
  // An update without a holder removes the row of "a", and one for an unknown session adds it.
  expect(withLeaseUpdates(held, updates)).toEqual([{ sessionId: "b", leaseHolder: 2 }])
})

it("takes the project whose folder lies closest", () => {
  const projects = [
    { projectId: "outer", projectCwds: ["/repo", "/repo-2"] },
    { projectId: "inner", projectCwds: ["/repo/app"] }
  ]
  // Both projects contain the folder, and the deeper one wins.
  expect(mostSpecificProjectId(projects, "/repo/app/src", "/repo")).toBe("inner")
  // "/repo" contains this folder too, but lies above the third argument, so no project is found.
  expect(mostSpecificProjectId(projects, "/repo/lib", "/repo/lib")).toBeUndefined()
})

it("tells where a session's log is, when there is one", async () => {
  const log = { enabled: true, persisted: true, path: "/log", sessionId: "s1" }
  const logOf = (fields: object) =>
    readSessionLog(
      aConnection({ "session/log/read": () => ({ log: { ...log, ...fields } }) }).connection,
      "s1"
    )
  expect(await logOf({})).toEqual({ sessionId: "s1", path: "/log" })
  expect(await logOf({ enabled: false })).toBeUndefined()
  // An answer about another session is refused, not passed on as the log of s1.
  await expect(logOf({ sessionId: "s2" })).rejects.toThrow("logs for a different session")
})
