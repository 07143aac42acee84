/*
 * Follows states from the publisher to the page: which one waits for a slow reader, how a stream
 * ends, and which patches come out. The last test checks that the turns a page gets still cover an
 * unfinished entry after old history was let go. States are built by `publicOf` on the same path
 * as real ones, from the wire over the replica to the public form.
 */
import { expect, it } from "vitest"
import { apply } from "#shared/helpers/state-patch/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { anEntry, aState } from "../fixtures/aState.ts"
import { trimReplicaHistory } from "../history/trimReplicaHistory.ts"
import { publicStateFromReplica } from "../replica/publicState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { createAppServerSessionPublisher } from "./createSubscriptionPublisher.ts"
import { earliestLiveTurnFromAppServerState, liveFromTurnAfterTrim } from "./liveTurns.ts"
import { sessionStatePatches } from "./sessionStatePatches.ts"

const publicOf = (state: Parameters<typeof aState>[0]) =>
  publicStateFromReplica(replicaStateFromWire(aState(state)))

it("lets one state wait: the newest of its session, or that of a newer session", async () => {
  let emptied = 0
  const publisher = createAppServerSessionPublisher(() => emptied++)
  const queue = publisher.subscribe(publicOf({ eventId: 5 }))
  // Event 4 is older than the waiting 5, so 5 stays.
  publisher.publish(publicOf({ eventId: 4 }))
  expect((await queue.next()).value?.eventId).toBe(5)
  // 8 takes the place of 6, and 7 comes too late to replace 8.
  for (const eventId of [6, 8, 7]) publisher.publish(publicOf({ eventId }))
  expect((await queue.next()).value?.eventId).toBe(8)

  publisher.publish(publicOf({ eventId: 9 }))
  // Event 1 beats the waiting 9, because it belongs to another session.
  publisher.publish(publicOf({ eventId: 1, session: { id: "s2" } }))
  expect((await queue.next()).value?.session.id).toBe("s2")

  // The reader waits before the value comes, so event 2 reaches them without a merge.
  const late = queue.next()
  publisher.publish(publicOf({ eventId: 2, session: { id: "s2" } }))
  expect((await late).value?.eventId).toBe(2)
  // Nobody is reading now, so the failure is kept for the next call, and the one after that gets
  // the end.
  publisher.fail(new Error("Gone"))
  await expect(queue.next()).rejects.toThrow("Gone")
  expect(await queue.next()).toMatchObject({ done: true })
  expect([publisher.hasSubscribers(), emptied]).toEqual([false, 1])
})

it("ends for whoever has gone already", async () => {
  const publisher = createAppServerSessionPublisher()
  // The signal has fired already and won't fire again, so `subscribe` has to close the queue
  // itself, which drops the initial state.
  const queue = publisher.subscribe(publicOf({}), AbortSignal.abort())
  expect(await queue.next()).toMatchObject({ done: true })
  expect(publisher.hasSubscribers()).toBe(false)
})

const answer = (text: string) =>
  anEntry("a", text, { createdAt: 2, generationStatus: "in_progress" })

it("follows a session with what has changed", async () => {
  const question = anEntry("q", "Say it", { role: "user", createdAt: 1 })
  const stateOf = (eventId: number, text: string) =>
    publicOf({ eventId, history: [question, answer(text)] })
  const publisher = createAppServerSessionPublisher()
  const cuts = [{ fromTurn: 1, throughTurn: 2 }]
  const stream = sessionStatePatches(
    "code",
    stateOf(1, "He"),
    publisher,
    () => undefined,
    () => cuts
  )

  const [root] = (await stream.next()).value ?? []
  expect(root).toMatchObject({ op: "replace", path: "/", value: { historyCuts: cuts } })
  publisher.publish(stateOf(2, "Hello"))
  const patches = (await stream.next()).value ?? []
  // "He" became "Hello", so only "llo" is sent, and the unchanged question not at all.
  expect(patches).toEqual([
    { op: "append", path: "/messages/1/contentChunks/0/text", value: "llo" }
  ])
  const shown = apply(undefined as unknown as CodeSessionState, [root!, ...patches])
  expect(shown.messages.map(({ sessionId, role }) => [sessionId, role])).toEqual([
    ["code", "user"],
    ["code", "assistant"]
  ])
  // This call is still under way when the stream is returned, and has to end instead of hanging.
  const waiting = stream.next()
  await stream.return!()
  expect(await waiting).toMatchObject({ done: true })
  expect(publisher.hasSubscribers()).toBe(false)
})

it("covers all turns that can still change", () => {
  const pairs = Array.from({ length: 700 }, (_, place) => place + 1)
  const history = pairs.map((createdAt) =>
    anEntry(`q${createdAt}`, "", { role: "user", createdAt })
  )
  expect(earliestLiveTurnFromAppServerState(publicOf({ history }))).toBeUndefined()

  // Place 9 holds the entry created at 10, whose turn is 10_000.
  const open = history.with(9, { ...history[9]!, generationStatus: "in_progress" })
  const replicas = [history, open].map((entries) =>
    trimReplicaHistory(replicaStateFromWire(aState({ history: entries })))
  )
  const liveTurns = replicas.map((replica) =>
    liveFromTurnAfterTrim(replica, publicStateFromReplica(replica), "code")
  )
  // With all entries done the latest turn is given, 700_000. The open one pulls the start back to
  // 10_000.
  expect(liveTurns).toEqual([700_000, 10_000])
  expect(earliestLiveTurnFromAppServerState(publicStateFromReplica(replicas[1]!))).toBe(10_000)
})
