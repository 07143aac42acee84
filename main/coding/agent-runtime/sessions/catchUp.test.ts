/*
 * Tests how a replicated session keeps its state current from two sources: notifications pushed
 * over the connection and whole states read on request. The fake connection collects a deferred
 * answer for each read and keeps the listeners, so a test decides in which order answers and
 * notifications arrive. The session starts at event 1 with the title "One", and the later titles
 * show which event its state has reached.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import type { AppServerState } from "#shared/desktop/agent-runtime/sessions.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import { aState } from "../fixtures/aState.ts"
import { createAppServerSessionPublisher } from "../publishing/createSubscriptionPublisher.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { ReplicatedSession } from "./ReplicatedSession.ts"

const titled = (eventId: number, title: string, session: Partial<AppServerState["session"]> = {}) =>
  aState({ eventId, session: { title, ...session } })

/** Each read waits until the test answers it. */
function aSession() {
  const reads: PromiseWithResolvers<{ state: AppServerState }>[] = []
  const listeners: Parameters<RpcAppServerConnection["onMessage"]>[0][] = []
  const connection = {
    requestParsed: () => {
      const read = Promise.withResolvers<{ state: AppServerState }>()
      reads.push(read)
      return read.promise
    },
    onMessage: (listener: (typeof listeners)[number]) => {
      listeners.push(listener)
      return () => {}
    }
  } as unknown as RpcAppServerConnection
  const session = new ReplicatedSession({
    codeSessionId: "s1",
    projectId: "p",
    connection,
    replica: replicaStateFromWire(titled(1, "One")),
    publisher: createAppServerSessionPublisher(),
    latestState: async (state) => state,
    onStateChanged: () => {},
    onChildChanged: () => {}
  })
  session.follow([])
  // Calls the first listener, so the session must have registered one before.
  const tell = (
    eventId: number,
    title: string,
    { id: sessionId = "s1", ...fields }: Partial<AppServerState["session"]> = {}
  ) =>
    void listeners[0]!({
      type: "notification",
      method: "session/state/updated",
      params: {
        sessionId,
        eventId,
        changes: { session: titled(eventId, title, { id: sessionId, ...fields }).session }
      }
    })
  return { session, reads, tell }
}

it("goes on from a state with what was told while it was read", async () => {
  const { session, reads, tell } = aSession()
  // The session is at event 1, so event 3 leaves a gap at 2, and the session has to read the whole
  // state.
  tell(3, "Three")
  tell(4, "Four")
  // The answer holds event 3 only. Event 4, told before it, and 5, told right after, must both be
  // applied on top: without 4, 5 would be another gap, and nothing here answers a second read.
  reads[0]!.resolve({ state: titled(3, "Three") })
  tell(5, "Five")
  await vi.waitFor(() => expect(session.state.session.title).toBe("Five"))
  tell(6, "Six")
  expect(session.state.session.title).toBe("Six")
})

it("asks how it went when a session at work says nothing more", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { session, reads, tell } = aSession()
  // Event 2 follows 1 without a gap, so it is the silence alone that leads to the read.
  tell(2, "At work", { status: { type: "running", activeTurnId: "t1" } })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reads).toHaveLength(1)
  reads[0]!.resolve({ state: titled(3, "Done") })
  await vi.advanceTimersByTimeAsync(600_000)
  expect(session.state.session.title).toBe("Done")
  expect(reads.length).toBeLessThanOrEqual(2)
})

it("never goes back to the conversation before a compaction", async () => {
  const { session, reads, tell } = aSession()
  const late = session.resync()
  const moved = session.resync()
  reads[1]!.resolve({ state: titled(1, "Moved", { id: "s2", formerIds: ["s1"] }) })
  tell(2, "And on", { id: "s2" })
  await moved
  expect(session.state.session).toMatchObject({ id: "s2", title: "And on" })
  // The older read answers last and with the higher event number, 9 against 2. It still has to
  // lose, because it shows s1, which the session has already left for s2.
  reads[0]!.resolve({ state: titled(9, "Old") })
  await late
  expect(session.state.session.id).toBe("s2")
})
