/*
 * Checks how the runtime's records become what pages and lists read: subagents, wait kinds, unread
 * steers, saved rows, artifact details, model labels and resume reports. Tests that depend on
 * callbacks or history build a state with `aState` and pass it through `replicaStateFromWire`, as
 * the functions expect the public form. The others hand their records straight to the function.
 */
import { expect, it } from "vitest"
import type { AppServerSessionStatus } from "#shared/desktop/agent-runtime/sessions.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { activeTurnFromAppServerState } from "./activeTurnFromAppServerState.ts"
import { modelCatalogueFromAppServerConfig } from "./modelCatalogueFromAppServerConfig.ts"
import { countByState, resumeStatus } from "./resumeReport.ts"
import { savedSessionOf } from "./savedSessionOf.ts"
import { sessionArtifactFromAppServer } from "./sessionArtifactFromAppServer.ts"
import {
  subagentSessionFromAppServerState,
  subagentSessionFromSummary
} from "./subagentSessions.ts"
import { savedSessionWaitKind, sessionWaitKind } from "./waitKind.ts"

const parent = { codeSessionId: "root", projectId: "p1" }
/**
 * Times are milliseconds since 1970, so a `createdAt` of 0 reads as the first moment of that year.
 */
const aChild = (status: AppServerSessionStatus) => ({
  id: "child",
  agentType: "explorer",
  agentPath: "root/explorer",
  status,
  createdAt: 0,
  updatedAt: 1000
})
const blocked = { type: "blocked" as const, activeTurnId: "t1" }
/**
 * An answered callback stays in the list with another status, which lets the cases below show that
 * only open ones count.
 */
const ask = (kind: "user_input" | "approval", status: "open" | "answered" = "open") => ({
  callbackId: kind,
  sessionId: "s1",
  detail:
    kind === "user_input"
      ? { kind, questions: [] }
      : { kind, effect: { toolName: "Bash", kind: "shell" }, choices: [], requiredPermissions: [] },
  state: { status }
})

/**
 * `createdAt` decides whether a steer is still unread, and `turnId` whether it belongs to the
 * active turn at all.
 */
const steer = (id: string, createdAt: number, turnId = "t1") =>
  anEntry(id, id, { role: "user", source: "turn_steer", createdAt, turnId })
const model = (alias: string, displayName: string) => ({
  alias,
  displayName,
  thinking_levels: []
})

it("lists a subagent that nobody has looked into", () => {
  const session = subagentSessionFromSummary(aChild({ type: "running" }), parent)
  expect(session).toMatchObject({
    id: "child",
    projectId: "p1",
    createdAt: "1970-01-01T00:00:00.000Z",
    status: "active",
    waitKind: "idle",
    agentName: "explorer",
    lineage: { relation: "subagent", parentSessionId: "root", agentPath: "root/explorer" }
  })
  // For a summary, only a blocked status leaves the wait kind out; a failed one would read as
  // idle.
  expect(subagentSessionFromSummary(aChild(blocked), parent)).not.toHaveProperty("waitKind")
})

it("lets nobody wait for a subagent that has failed", () => {
  const status = { type: "failed" as const }
  // The open approval must not matter. Callbacks are read only for a blocked session, and the
  // undefined that a failed one gets is then replaced by idle in the subagent's record.
  const state = replicaStateFromWire(
    aState({ session: { status }, activeCallbacks: [ask("approval")] })
  )
  expect(subagentSessionFromAppServerState(state, aChild(status), parent)).toMatchObject({
    waitKind: "idle",
    lineage: { rootSessionId: "root" }
  })
})

// In the first case both are open and the question wins although the approval stands before it, so
// the order of callbacks doesn't count. In the last case the session is blocked with nothing open,
// which gives undefined.
it.each([
  { asks: [ask("approval"), ask("user_input")], kind: "question" },
  { asks: [ask("approval"), ask("user_input", "answered")], kind: "approval" },
  { asks: [ask("approval", "answered")], kind: undefined }
])("waits for $kind", ({ asks, kind }) => {
  const state = aState({ session: { status: blocked }, activeCallbacks: asks })
  expect(sessionWaitKind(replicaStateFromWire(state))).toBe(kind)
})

it("tells of a listed session what it waits for", () => {
  const statuses = [{ ...blocked, reason: "user_input" as const }, { type: "idle" as const }]
  expect(statuses.map(savedSessionWaitKind)).toEqual(["question", "idle"])
  // A missing status gives undefined rather than idle, since nothing is known of such a session.
  expect(savedSessionWaitKind(undefined)).toBeUndefined()
})

it("names the steers that the agent has not read yet", () => {
  const turn = { id: "t1", status: "in_progress" as const, startedAt: 1, inputEntryId: "read" }
  // The turn's `inputEntryId` points to `read`, created at 10, so only later steers are unread.
  // `other` at 20 is later but belongs to turn t0, which leaves `waiting` at 30.
  const history = [steer("read", 10), steer("other", 20, "t0"), steer("waiting", 30)]
  const state = aState({ session: { status: blocked }, history, turns: [turn] })
  expect(activeTurnFromAppServerState(replicaStateFromWire(state))).toEqual({
    id: "t1",
    queueItemId: null,
    pendingSteerMessageIds: ["waiting"]
  })
  // The history is the same, but the idle status ends the search before any entry is looked at.
  const idle = { ...state, session: { ...state.session, status: { type: "idle" as const } } }
  expect(activeTurnFromAppServerState(replicaStateFromWire(idle))).toBeUndefined()
})

it("makes a row of each session that has a folder, whatever its times say", () => {
  // `toISOString` throws on a date out of range, and 1e300 is far out of it. `isoTime` cuts it to
  // 8.64e15, which is the September day in the year 275760 expected below.
  const { session } = aState({ session: { cwd: "/a", pinnedAt: null, updatedAt: 1e300 } })
  expect(savedSessionOf(session)).toMatchObject({
    sessionId: "s1",
    startTime: "1970-01-01T00:00:01.000Z",
    endTime: "+275760-09-13T00:00:00.000Z",
    pinnedAt: null
  })
  // Without the `cwd` given above, the fixture's session has no folder and so gets no row.
  expect(savedSessionOf(aState().session)).toBeUndefined()
})

// A null is dropped only where the schema knows the field, refuses null and lets it be missing, as
// with `state`. `extra` is unknown to the schema and stays. The null of `pullRequestNumber` can't
// be dropped, so the details fail as a whole while the artifact survives. `forge` shows that a
// provider other than github gets the GitLab schema.
it.each([
  { details: { pullRequestNumber: 7, state: null }, kept: { pullRequestNumber: 7 } },
  { details: { pullRequestNumber: null }, kept: undefined },
  { details: { pullRequestNumber: 7, extra: null }, kept: { pullRequestNumber: 7, extra: null } },
  { provider: "forge" as "gitlab", details: { mergeRequestIid: 3 }, kept: { mergeRequestIid: 3 } }
])("keeps of $details $kept", ({ provider = "github" as const, details, kept }) => {
  const artifact = sessionArtifactFromAppServer({
    id: "a1",
    sessionId: "s1",
    kind: "pull_request",
    provider,
    externalKey: "k",
    externalUrl: "https://example.com/7",
    discoveredAt: 0,
    details
  })
  expect(artifact).toMatchObject({ id: "a1", viewedAt: null })
  expect(artifact.details).toEqual(kept)
})

it("tells models of one name apart", () => {
  const models = [model("a", "Swift"), model("b", "Deep"), model("c", "Swift")]
  const config = { activeModel: { alias: "b" }, models, validationWarnings: ["Line 3"] }
  const catalogue = modelCatalogueFromAppServerConfig(config)
  expect(catalogue).toMatchObject({ activeModelId: "b", configWarnings: ["Line 3"] })
  // Both models named Swift get their alias, the first as well as the second, while Deep keeps its
  // plain name.
  expect(catalogue.models.map(({ label }) => label)).toEqual(["Swift (a)", "Deep", "Swift (c)"])
})

it("counts a turn that another process runs as running", () => {
  // A state that none of the turns has is reported as 0, not left out.
  const turns = [{ state: "running" }, { state: "running_elsewhere" }, { state: "failed" }]
  expect(countByState(turns)).toMatchObject({ running_count: 2, failed_count: 1, queued_count: 0 })
})

const settled = { listingStatus: "listed", failedCount: 0, unsettledCount: 0, isTimedOut: false }
// A cancel counts only while something is unfinished: with no turn left the report is still a
// success. A listing that timed out stays an error even when cancelled.
it.each([
  { ...settled, cancelled: true, status: "success" },
  { ...settled, unsettledCount: 2, cancelled: true, status: "cancelled" },
  { ...settled, listingStatus: "listing", cancelled: false, status: "error" },
  { ...settled, listingStatus: "listing_timed_out", cancelled: true, status: "error" }
])("a report of $listingStatus with $unsettledCount left is $status", ({ status, ...report }) => {
  expect(resumeStatus(report)).toBe(status)
})
