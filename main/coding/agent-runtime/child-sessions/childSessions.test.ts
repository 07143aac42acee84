/*
 * Checks how `AttachedChildSessions` turns a list of subagents and the updates pushed for them
 * into change notices. `followChildren` gives it a connection whose reads the test settles by
 * hand, and notes each notice as a short string. So a test can let updates, new lists and answers
 * arrive in any order it likes. The event ids decide what fits together: an update counts when it
 * follows directly on the state that was read.
 */
import { expect, it, vi } from "vitest"
import type {
  AppServerChildSession,
  AppServerState
} from "#shared/desktop/agent-runtime/sessions.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { aState } from "../fixtures/aState.ts"
import { AttachedChildSessions } from "./AttachedChildSessions.ts"

const summary = (id: string, type: "running" | "blocked" = "running"): AppServerChildSession => ({
  id,
  agentType: "explorer",
  agentPath: `root/${id}`,
  status: { type },
  createdAt: 1,
  updatedAt: 1
})
const titled = (eventId: number, title: string): AppServerState =>
  aState({ eventId, session: { id: "c", title } })
const update = (eventId: number, title: string) => ({
  sessionId: "c",
  eventId,
  changes: { session: titled(eventId, title).session }
})

/** Each read waits until the test answers it. */
function followChildren() {
  const reads: PromiseWithResolvers<{ state: AppServerState }>[] = []
  const changes: string[] = []
  const connection = {
    requestParsed: () => {
      const read = Promise.withResolvers<{ state: AppServerState }>()
      reads.push(read)
      return read.promise
    }
  } as unknown as RpcAppServerConnection
  const children = new AttachedChildSessions({
    parent: { codeSessionId: "root", projectId: "p" },
    connection,
    // A session without a title yet is noted by its id, hence "created a" at first and "updated
    // Three" after a read.
    onChanged: ({ session }, kind) => changes.push(`${kind} ${session.title ?? session.id}`),
    latestState: async (state) => state
  })
  return { children, reads, changes }
}

it("lists subagents, and reads one that waits for the user", async () => {
  const { children, reads, changes } = followChildren()
  children.sync([summary("a"), summary("c", "blocked")])
  // The same list again must bring no second notice and no second read. Only the blocked "c" is
  // read unasked, so one read is open.
  children.sync([summary("a"), summary("c", "blocked")])
  expect(changes).toEqual(["created a", "created c"])
  expect(reads).toHaveLength(1)
  // Updates 6 and 7 come while the read is still open. They have to be kept, since the answer
  // holds only event 5; applied on top of it in order, they end at "Three".
  expect(children.handle("session/state/updated", update(6, "Two"))).toBe(true)
  children.handle("session/state/updated", update(7, "Three"))
  reads[0]!.resolve({ state: titled(5, "One") })
  await vi.waitFor(() => expect(changes.at(-1)).toBe("updated Three"))

  children.handle("session/state/updated", update(8, "Four"))
  // The notice of a deletion still carries the last known title, so the state may be dropped only
  // after it was told.
  children.sync([summary("a")])
  expect(changes.slice(-2)).toEqual(["updated Four", "deleted Four"])
})

it("takes only what is about its subagents", () => {
  const { children, reads } = followChildren()
  children.sync([summary("c")])
  // False leaves the message to others. A listed subagent's message is claimed even though nobody
  // has read its state, and that alone starts no read.
  expect(children.handle("session/state/updated", { sessionId: "other" })).toBe(false)
  expect(children.handle("session/state/updated", { sessionId: "c" })).toBe(true)
  expect(reads).toHaveLength(0)
})

it("reads again when something was missed", async () => {
  const { children, reads } = followChildren()
  children.sync([summary("c")])
  const child = children.ensure("c")
  // Event 9 doesn't follow on 5, as 6 to 8 are missing. It can't be applied, so a second read has
  // to fetch the whole state.
  children.handle("session/state/updated", update(9, "Too early"))
  reads[0]!.resolve({ state: titled(5, "One") })
  await vi.waitFor(() => expect(reads).toHaveLength(2))
  reads[1]!.resolve({ state: titled(9, "Nine") })
  expect((await child)?.session).toMatchObject({ title: "Nine", lineage: { agentPath: "root/c" } })
})

it("tries again after a read that failed, and leaves out what is no longer listed", async () => {
  const { children, reads } = followChildren()
  children.sync([summary("c")])
  const failed = children.ensure("c")
  reads[0]!.reject(new Error("Away"))
  expect(await failed).toBeUndefined()
  // A failed read isn't remembered: asking again starts the second one.
  const late = children.ensure("c")
  // The subagent leaves the list while its read is open, so the late answer must not bring it
  // back.
  children.sync([])
  reads[1]!.resolve({ state: titled(1, "Late") })
  expect(await late).toBeUndefined()
  // An id that isn't listed gives undefined without a read, which is why the count stays at two.
  expect(await children.ensure("c")).toBeUndefined()
  expect(reads).toHaveLength(2)
})
