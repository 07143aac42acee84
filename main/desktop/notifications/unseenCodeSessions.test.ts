import { expect, it, vi } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  forgetUnseenCodeSessions,
  getUnseenCodeSessions,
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
