import { Effect, Stream } from "effect"
import { expect, it, onTestFinished, vi } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  forgetUnseenCodeSessions,
  getUnseenCodeSessions,
  hasUnseenCodeSessions,
  markAllCodeSessionsSeen,
  recordCodeSession,
  registerMarkCodeSessionSeen
} from "./unseenCodeSessions.ts"

const aSession = (id: string, fields: Partial<CodeSession> = {}): CodeSession => ({
  id,
  externalSessionId: id,
  projectId: "p/1",
  currentHostKind: "local",
  sources: [],
  status: "blocked",
  isArchived: false,
  isUnseen: true,
  pinnedAt: null,
  bumpedAt: "1970-01-01T00:00:01Z",
  createdAt: "1970-01-01T00:00:01Z",
  loops: [],
  ...fields
})
const ids = () => getUnseenCodeSessions().map(({ id }) => id)

it("tells of sessions that wait for an answer, also when they were looked at", async () => {
  const told: boolean[] = []
  const follow = Stream.runForEach(hasUnseenCodeSessions, (has) =>
    Effect.sync(() => void told.push(has))
  )
  const fiber = Effect.runFork(follow)
  onTestFinished(() => fiber.interruptUnsafe())
  const hears = (...all: readonly boolean[]) => vi.waitFor(() => expect(told).toEqual(all))
  await hears(false)
  const seen = { isUnseen: false }
  recordCodeSession(aSession("a", { ...seen, waitKind: "question" }))
  await hears(false, true)
  expect(ids()).toEqual([])
  recordCodeSession(aSession("a", { ...seen, status: "active" }))
  await hears(false, true, false)

  const lineage = { relation: "subagent", parentSessionId: "a", agentPath: "root/b" } as const
  recordCodeSession(aSession("b", { lineage, waitKind: "approval" } as Partial<CodeSession>))
  await hears(false, true, false, true)
  recordCodeSession(aSession("a", { ...seen, status: "failed" }))
  await hears(false, true, false, true, false)
})

it("keeps sessions until they are seen, archived or marked", async () => {
  recordCodeSession(aSession("a"))
  const held = getUnseenCodeSessions()[0]
  recordCodeSession(aSession("a"))
  expect(getUnseenCodeSessions()[0]).toBe(held)
  expect(held).toMatchObject({ route: "/code/p%2F1/a", updatedAt: 1000 })

  for (const id of ["b", "c", "d"]) recordCodeSession(aSession(id))
  recordCodeSession(aSession("b", { isUnseen: false }))
  recordCodeSession(aSession("cloud", { currentHostKind: "cloud" }))
  expect(ids()).toEqual(["a", "c", "d"])

  await markAllCodeSessionsSeen()
  expect(ids()).toEqual(["a", "c", "d"])
  const mark = vi.fn(async (id: string) => {
    if (id === "c") throw new Error("Gone")
  })
  const unregister = registerMarkCodeSessionSeen(mark)
  await markAllCodeSessionsSeen()
  unregister()
  expect(ids()).toEqual(["c"])
  forgetUnseenCodeSessions()
  expect(ids()).toEqual([])
})
