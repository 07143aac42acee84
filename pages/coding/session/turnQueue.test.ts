/*
 * Checks what the page shows of a message between sending it and the service's own account of it:
 * queued messages, steered ones, the wait for an answer, and the notes between turns. Most cases
 * hand a small projection of the session to a pure reconciling function and look at what is kept.
 * The fixtures are tied together by their ids, so changing one of them changes what many cases
 * mean. Several checks use `toBe`, because an unchanged result must also be the same object.
 */
import { QueryClient } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import type { QueueItem } from "#shared/service/code/messages.ts"
import type { SessionMessage } from "../session-records/index.ts"
import {
  AWAITING_RESPONSE_AFTER_ECHO_TIMEOUT_MS,
  getNextExpiryMs,
  markAwaitingResponseUserMessage,
  reconcileAwaitingResponses
} from "./awaitingResponse.ts"
import {
  isPendingEnqueueFinished,
  reconcilePendingEnqueues,
  type PendingEnqueue,
  type QueueProjection
} from "./pendingEnqueues.ts"
import { reconcilePendingSteer, type PendingSteer } from "./pendingSteer.ts"
import { SentMessages } from "./SentMessages.ts"
import {
  addTranscriptFeedback,
  feedbackBeforeItems,
  transcriptFeedbackOptions
} from "./transcriptFeedback.ts"
import type { TurnCalls } from "./turnCalls.ts"
import { TurnQueue } from "./TurnQueue.ts"

const aMessage = (fields: Partial<SessionMessage>): SessionMessage => ({
  id: "m",
  sessionId: "s",
  role: "user",
  turn: 1,
  status: "complete",
  contentChunks: [],
  ...fields
})
/**
 * The key "k" is also the `clientMessageId` of `item` and `pending`: that makes this message the
 * echo of the queued one.
 */
const asked = aMessage({ idempotencyKey: "k" })
/**
 * Keeps turn 1 from `aMessage`, so it answers `asked`, which is in the same turn.
 */
const answered = (text: string) =>
  aMessage({ id: "a", role: "assistant", contentChunks: [{ type: "text", text }] })
const aProjection = (fields: Partial<QueueProjection> = {}): QueueProjection => ({
  activeTurn: null,
  authoritativeQueueItems: [],
  messages: [],
  status: "running",
  turnQueuePaused: false,
  ...fields
})
const item: QueueItem = { queueItemId: "q", clientMessageId: "k", content: [] }
/** Whatever else a session says it is, it is an end. */
const failed = "failed" as "(other)"
const pending: PendingEnqueue = { clientMessageId: "k", queueItemId: "q", content: [] }
/**
 * Carries the `queueItemId` of `pending`, so this turn is the one that took the queued message. A
 * state with `activeTurn: null` and `asked` among its messages stands for the opposite case.
 */
const ownTurn = { id: "t", queueItemId: "q", pendingSteerMessageIds: [] }

it.each<{ when: string; state: Partial<QueueProjection>; isFinished: boolean }>([
  { when: "nothing is known of it", state: {}, isFinished: false },
  {
    when: "its answer is blank",
    state: { activeTurn: ownTurn, messages: [asked, answered("\n ")] },
    isFinished: false
  },
  {
    when: "its answer has begun",
    state: { activeTurn: ownTurn, messages: [asked, answered("Yes")] },
    isFinished: true
  },
  { when: "another turn runs", state: { messages: [asked] }, isFinished: true },
  { when: "the session is at its end", state: { status: failed }, isFinished: true }
])("a queued message, when $when, is finished: $isFinished", ({ state, isFinished }) => {
  expect(isPendingEnqueueFinished(pending, aProjection(state))).toBe(isFinished)
})

it("shows a queued message until its turn has taken it", () => {
  // The third step is the gap in which the item has left the service's list and no turn has taken
  // it yet. The message must stay visible there, or it would vanish for a moment.
  const steps: readonly [Partial<QueueProjection>, isShown: boolean][] = [
    [{}, true],
    [{ authoritativeQueueItems: [item] }, true],
    [{}, true],
    [{ activeTurn: ownTurn }, true],
    [{ activeTurn: ownTurn, messages: [asked] }, true],
    [{ activeTurn: ownTurn, messages: [asked, answered("Yes")] }, false]
  ]
  // Carried from step to step, so each state meets what the one before it left behind.
  let items: readonly PendingEnqueue[] = [pending]
  for (const [state, isShown] of steps) {
    items = reconcilePendingEnqueues(items, aProjection(state), null)
    expect(items).toHaveLength(isShown ? 1 : 0)
    // A second pass over the same state has to return the very same array, so that nothing counts
    // as changed.
    expect(reconcilePendingEnqueues(items, aProjection(state), null)).toBe(items)
  }
  // It was queued and is no longer listed, but here the queue is paused, so the entry is dropped.
  // The third step above, without a pause, keeps it.
  const waiting = [{ ...pending, wasQueued: true }]
  const paused = aProjection({ turnQueuePaused: true })
  expect(reconcilePendingEnqueues(waiting, paused, null)).toEqual([])
})

const steer: PendingSteer = { sessionId: "s", item, status: "accepted" }
/**
 * Differs from `steer` in its status alone. With the item still queued, `steer` is kept and this
 * one is let go.
 */
const uncertain: PendingSteer = { ...steer, status: "uncertain" }
const queued = { authoritativeQueueItems: [item] }
it.each<{ when: string; of: PendingSteer; state: Partial<QueueProjection>; isKept: boolean }>([
  { when: "of another session", of: { ...steer, sessionId: "x" }, state: {}, isKept: false },
  { when: "not shown yet", of: steer, state: queued, isKept: true },
  { when: "shown, still queued", of: steer, state: { ...queued, messages: [asked] }, isKept: true },
  { when: "shown", of: steer, state: { messages: [asked] }, isKept: false },
  { when: "uncertain, still queued", of: uncertain, state: queued, isKept: false },
  {
    when: "uncertain, a turn of its own",
    of: uncertain,
    state: { activeTurn: ownTurn },
    isKept: false
  },
  { when: "uncertain, nowhere", of: uncertain, state: {}, isKept: true }
])("keeps a steer $when: $isKept", ({ of, state, isKept }) => {
  // Kept means the same object and not a copy; anything else is null.
  const kept = reconcilePendingSteer(of, { ...aProjection(state), sessionId: "s" })
  expect(kept).toBe(isKept ? of : null)
})

it("changes no message that is being steered", async () => {
  // Leaves the steering call open until the test settles it by hand.
  const steering = Promise.withResolvers<{ queueItemId: string }>()
  const remove = vi.fn<TurnCalls["removeQueuedMessage"]>(async () => {})
  const calls = { steerQueuedMessage: () => steering.promise, removeQueuedMessage: remove }
  const queue = new TurnQueue("s", calls as unknown as TurnCalls, new SentMessages("s"))
  // Not awaited: the removal below has to meet a steering that is still under way.
  const steered = queue.steerQueuedMessage(item, "t")
  await expect(queue.removeQueuedMessage({ queueItemId: "q" })).rejects.toThrow(
    "Cannot change a queued message while it is being steered"
  )
  // The refusal holds for the steered item alone, so another item can be removed meanwhile. The
  // one recorded call also shows that the refused removal never reached the service.
  await queue.removeQueuedMessage({ queueItemId: "other" })
  expect(remove.mock.calls).toEqual([[{ sessionId: "s", queueItemId: "other" }]])

  // Has the shape of a tRPC error response, from which `TRPCClientError.from` takes the message
  // "Over" and the code.
  const refusal = { error: { code: -1, message: "Over", data: { code: "CONFLICT" } } }
  steering.reject(TRPCClientError.from(refusal as never))
  await expect(steered).rejects.toThrow("Over")
  // Once steering has failed, the item can be changed again. This is the second call that gets
  // through, after the one for "other".
  await queue.removeQueuedMessage({ queueItemId: "q" })
  expect(remove).toHaveBeenCalledTimes(2)
})

it.each([
  { status: "waiting", messages: [asked], isMarked: true },
  { status: "running", messages: [asked], isMarked: false },
  { status: failed, messages: [asked], isMarked: false },
  { status: "waiting", messages: [asked, answered("Yes")], isMarked: false },
  { status: "waiting", messages: [aMessage({ idempotencyKey: "other" })], isMarked: false }
] as const)("waits for an answer when $status: $isMarked", ({ status, messages, isMarked }) => {
  // The key matches `asked`, so the cases differ only by status, by an answer that is there, or by
  // a message with another key.
  const entries = [{ key: "k", echoedAtMs: 0 }]
  const marked = markAwaitingResponseUserMessage(messages, status, entries)
  expect(marked.some(({ awaitingResponse }) => awaitingResponse)).toBe(isMarked)
})

it("waits no longer than it takes an agent to begin", () => {
  const state = { messages: [asked], status: "waiting" } as const
  // Only "k" has a message in `state`; "unknown" is never echoed, so no time starts to run for it.
  const sent = [
    { key: "k", echoedAtMs: null },
    { key: "unknown", echoedAtMs: null }
  ]
  expect(getNextExpiryMs(sent)).toBeNull()
  const echoed = reconcileAwaitingResponses(sent, state, 1000)
  const expiry = 1000 + AWAITING_RESPONSE_AFTER_ECHO_TIMEOUT_MS
  expect(getNextExpiryMs(echoed)).toBe(expiry)
  // The limit itself already counts as over: one millisecond earlier the same array comes back,
  // and at `expiry` the entry "k" is gone.
  expect(reconcileAwaitingResponses(echoed, state, expiry - 1)).toBe(echoed)
  expect(reconcileAwaitingResponses(echoed, state, expiry)).toEqual([sent[1]])
})

const note = (key: string, afterTurn: number | null) => ({ key, afterTurn, content: key })
it("places a note once, before the first item of a later turn", () => {
  const client = new QueryClient()
  const notes = [note("a", 3), note("b", 9), note("c", null)]
  // The second note "a" is ignored because its key is taken, so the first one keeps its place
  // after turn 3.
  for (const one of [...notes, note("a", 1)]) addTranscriptFeedback(client, "s", one)
  expect(client.getQueryData(transcriptFeedbackOptions("s").queryKey)).toEqual(notes)
  // Note "a" follows turn 3, and the first later turn here is 5, so it stands before "item 5". No
  // turn is later than 9, and null names none, so "b" and "c" go to the tail in their order.
  const items = [1, 2, 5].map((turn) => ({ key: `item ${turn}`, turn }))
  expect(feedbackBeforeItems(items, notes)).toEqual({
    before: new Map([["item 5", [notes[0]]]]),
    tail: [notes[1], notes[2]]
  })
})
