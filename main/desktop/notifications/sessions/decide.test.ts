import { expect, it, test } from "vitest"
import {
  SESSION_MEMORY_MS,
  bubbleKind,
  decide,
  rememberedSessions,
  takePendingSubscriptions,
  type SessionsHeard
} from "./decide.ts"
import type { SessionUpdate } from "./SessionUpdate.ts"
import { sessionUpdateFromSession } from "./sessionUpdateFromSession.ts"

const nothingHeard: SessionsHeard<string> = {
  sessions: new Map(),
  cooldowns: new Map(),
  pausedSubscriptions: new Map(),
  pendingSubscriptions: new Map()
}
const anUpdate = (fields: Partial<SessionUpdate> = {}): SessionUpdate => ({
  sessionId: "s",
  projectId: null,
  title: "Tidy up",
  status: "completed",
  isUnseen: true,
  hasActiveLoops: false,
  hasActiveGoal: false,
  goalEnded: false,
  ...fields
})

const typeOf = (...args: Parameters<typeof decide>) => decide(...args)[0].type

test.for([
  [{ status: "active" }, false, null],
  [{ status: "failed" }, false, "codeResponse"],
  [{ status: "blocked", waitKind: "idle" }, false, "codeResponse"],
  [{ status: "blocked", waitKind: "question" }, false, "codeBlocking"],
  [{ hasActiveLoops: true }, false, null],
  [{ hasActiveGoal: true }, true, "codeResponse"]
] as const)("an update with %j, its goal run over: %s, makes %s", ([fields, isOver, kind]) => {
  expect(bubbleKind(anUpdate(fields), isOver)).toBe(kind)
})

it("tells what the user wants to hear, and the same only once in a while", () => {
  const update = anUpdate()
  const away = { mode: "all", focused: false, now: 1000 } as const
  const answer = { kind: "codeResponse", update } as const
  const question = { kind: "codeBlocking", update } as const
  expect(typeOf(nothingHeard, answer, { ...away, mode: "blocking" })).toBe("Gated")
  expect(typeOf(nothingHeard, question, { ...away, mode: "blocking" })).toBe("Notify")
  expect(typeOf(nothingHeard, question, { ...away, focused: true })).toBe("Gated")
  const [, told] = decide(nothingHeard, answer, away)
  const soon = { ...away, now: 2000 }
  expect(decide(told, answer, soon)).toEqual([{ type: "Cooldown" }, told])
  expect(typeOf(told, question, soon)).toBe("Notify")
  const [{ type }, toldAgain] = decide(told, { ...answer, once: true }, soon)
  expect([type, toldAgain.cooldowns.get("s")]).toEqual(["Notify", { kind: answer.kind, at: 2000 }])
})

it("remembers sessions for a while, and those that somebody follows for longer", () => {
  const pausedSubscriptions = new Map([["followed", ""]])
  const followed = rememberedSessions(nothingHeard, anUpdate({ sessionId: "followed" }), 0)
  const first = { ...nothingHeard, pausedSubscriptions, sessions: followed }
  const both = rememberedSessions(first, anUpdate({ sessionId: "quiet" }), 0)
  const later = rememberedSessions({ ...first, sessions: both }, anUpdate(), SESSION_MEMORY_MS)
  expect([...later.keys()]).toEqual(["followed", "s"])
})

it("still knows after hours of work that a session was at it, whoever else was heard of", () => {
  const working = rememberedSessions(nothingHeard, anUpdate({ status: "active" }), 0)
  const other = anUpdate({ sessionId: "other" })
  const later = rememberedSessions({ ...nothingHeard, sessions: working }, other, 5 * 3_600_000)
  expect(later.get("s")?.update.status).toBe("active")
})

it("gives a waiting subscription once its session is known", () => {
  const waiting = { ...nothingHeard, pendingSubscriptions: new Map([["s", "when merged"]]) }
  expect(takePendingSubscriptions(waiting, "s")).toEqual([null, waiting])
  const heard = { ...waiting, sessions: rememberedSessions(waiting, anUpdate(), 0) }
  const [pending, rest] = takePendingSubscriptions(heard, "s")
  expect([pending, rest.pendingSubscriptions.size]).toEqual(["when merged", 0])
})

it("reads a helper's session, which has its name from its agent", () => {
  const lineage = { relation: "subagent", parentSessionId: "parent", agentPath: "root/Reviewer" }
  const running = { id: "s", projectId: "p", status: "active", isUnseen: false, loops: [{}] }
  expect(
    sessionUpdateFromSession({ ...running, lineage, goal: { status: "complete" } })
  ).toMatchObject({
    title: "Reviewer",
    parentSessionId: "parent",
    hasActiveLoops: true,
    hasActiveGoal: false,
    goalEnded: true
  })
})
