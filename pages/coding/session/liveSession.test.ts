/*
 * Runs the controller, the materializer, the debug store and followSessionEvents together against
 * a fake way of opening streams. Each opened stream is noted with its callbacks, and a test plays
 * the service by calling them: it connects, sends patches, then ends the stream or fails it. Time
 * is faked, so a delayed reopening happens only when a test moves the clock. The tests of the
 * patches and of the record limit need no stream.
 */
import { TRPCClientError } from "@trpc/client"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { CodeSessionMessage, CodeSessionState } from "#shared/service/code/messages.ts"
import { applySessionStatePatches } from "./applySessionStatePatches.ts"
import { followSessionEvents, type OpenSessionStream } from "./followSessionEvents.ts"
import { MessageMaterializer } from "./MessageMaterializer.ts"
import { SessionDebugStore } from "./SessionDebugStore.ts"
import { SessionSubscriptionController } from "./SessionSubscriptionController.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * The same turn gives equal messages but a new object each time. Tests of equality and of identity
 * both build on that.
 */
const aMessage = (turn: number, fields: Partial<CodeSessionMessage> = {}): CodeSessionMessage => ({
  id: `m${turn}`,
  sessionId: "s",
  role: "assistant",
  turn,
  status: "complete",
  contentChunks: [],
  ...fields
})
/**
 * The session runs unless a test says otherwise, so a stream that ends is expected to open again.
 */
const aState = (
  turns: readonly number[],
  fields: Partial<CodeSessionState> = {}
): CodeSessionState => ({
  status: "running",
  messages: turns.map((turn) => aMessage(turn)),
  backgroundProcesses: [],
  subagents: [],
  ...fields
})
/**
 * Replaces the whole state, as the first event of a stream without a cursor has to.
 */
const root = (value: CodeSessionState): StatePatch<CodeSessionState> => ({
  op: "replace",
  path: "/",
  value
})
/**
 * The code serves as the message too, which gives the rows of the table below their titles.
 */
const refusal = (code: string, reason?: string) =>
  TRPCClientError.from({ error: { code: -1, message: code, data: { code, reason } } } as never)

type Stream = Parameters<OpenSessionStream>[1] & { readonly lastEventId: string | null }

/** A session that is followed, with the streams that it has opened. */
function aFollowedSession() {
  const streams: Stream[] = []
  const told = {
    unauthorized: vi.fn(),
    alert: vi.fn(),
    cut: vi.fn(),
    released: vi.fn(),
    outdated: vi.fn()
  }
  const debugStore = new SessionDebugStore("s")
  const controller = new SessionSubscriptionController({
    sessionId: "s",
    materializer: new MessageMaterializer(),
    debugStore,
    onUnauthorizedResponse: told.unauthorized,
    onReportAlert: told.alert,
    onHistoryCut: told.cut,
    onMessagesReleased: told.released,
    onHistoryOutdated: told.outdated
  })
  const onNotFound = vi.fn()
  const stop = followSessionEvents({
    controller,
    debugStore,
    onNotFound,
    open({ lastEventId }, callbacks) {
      streams.push({ ...callbacks, lastEventId })
      // This comes before open has returned, so the callbacks must work before there is a stream
      // to unsubscribe from.
      callbacks.onConnectionStateChange({ state: "connecting", error: null })
      // Closing silences nothing here, so a test can let a closed stream speak up late.
      return { unsubscribe() {} }
    }
  })
  // Looked up at each call, so the helpers below speak through the newest stream after a
  // reopening.
  const stream = (): Stream => streams.at(-1)!
  const connect = () => stream().onConnectionStateChange({ state: "pending", error: null })
  // Idle is the state on which followSessionEvents tells the controller that the stream is
  // complete.
  const end = () => stream().onConnectionStateChange({ state: "idle", error: null })
  const send = (id: string, ...data: StatePatch<CodeSessionState>[]) =>
    stream().onData({ id, data })
  const shown = () => controller.getSnapshot()
  const turns = () => shown().sessionState?.messages.map(({ turn }) => turn)
  return {
    controller,
    debugStore,
    streams,
    told,
    onNotFound,
    stop,
    stream,
    connect,
    end,
    send,
    shown,
    turns
  }
}

const add = (name: string): StatePatch<Record<string, number>> => ({
  op: "add",
  path: `/${name}`,
  value: 1
})
const whole = { op: "replace", path: "/", value: { whole: 1 } } as const
// Without a state, the first row drops "a", begins at the whole value and then adds "b". With a
// state, the last row applies both patches in turn, and the whole value replaces "old" and "a"
// alike.
it.each([
  { current: null, patches: [add("a"), whole, add("b")], next: { whole: 1, b: 1 } },
  { current: null, patches: [add("a")], next: null },
  { current: { old: 1 }, patches: [add("a"), whole], next: { whole: 1 } }
])("makes $next of $current", ({ current, patches, next }) => {
  expect(applySessionStatePatches<Record<string, number>>(current, patches)).toEqual(next)
})

it("opens again after the service has ended the stream, unless the session has come to its end", () => {
  const session = aFollowedSession()
  expect(session.shown().isReconnecting).toBe(false)
  session.connect()
  session.send("1", root(aState([1])))
  session.end()
  expect(session.shown().isReconnecting).toBe(true)
  // A minute is longer than the longest wait for a reopening, which the next test holds to 30
  // seconds.
  vi.advanceTimersByTime(60_000)
  expect(session.stream().lastEventId).toBe("1")
  // A stream that has been opened is not yet connected; that takes the pending state.
  expect(session.shown().isReconnecting).toBe(true)
  session.connect()
  expect(session.shown().isReconnecting).toBe(false)

  // Completed is a terminal status, so the idle that follows opens no third stream until
  // followAgain asks for one.
  session.send("2", { op: "replace", path: "/status", value: "completed" })
  session.end()
  vi.advanceTimersByTime(60_000)
  expect(session.streams).toHaveLength(2)
  session.controller.followAgain()
  expect(session.streams).toHaveLength(3)
})

it("waits longer each time a stream ends at once", () => {
  const session = aFollowedSession()
  const opened: number[] = []
  for (let round = 0; round < 9; round++) {
    // Connecting without any data must not set the wait back, or it would never grow over the
    // rounds.
    session.connect()
    session.end()
    const endedAt = Date.now()
    // Jumps to the next timer that is due, so the clock's difference is the wait of this round.
    vi.advanceTimersToNextTimer()
    opened.push(Date.now() - endedAt)
  }
  expect(opened[5]).toBeGreaterThan(opened[0]! * 4)
  expect(Math.max(...opened)).toBeLessThanOrEqual(30_000)
})

// Each row ends the following, but tells somebody else: the account, unless the reason is a
// missing provider key, the alert for a bad request, or onNotFound. A refusal as forbidden tells
// none of them.
it.each([
  { error: refusal("FORBIDDEN"), unauthorized: 0, alerts: 0, missing: 0 },
  { error: refusal("UNAUTHORIZED"), unauthorized: 1, alerts: 0, missing: 0 },
  {
    error: refusal("UNAUTHORIZED", "provider_key_missing"),
    unauthorized: 0,
    alerts: 0,
    missing: 0
  },
  { error: refusal("BAD_REQUEST"), unauthorized: 0, alerts: 1, missing: 0 },
  { error: refusal("NOT_FOUND"), unauthorized: 0, alerts: 0, missing: 1 }
])("follows no further after $error.message", ({ error, unauthorized, alerts, missing }) => {
  const { controller, onNotFound, shown, stream, streams, told } = aFollowedSession()
  stream().onError(error)
  // Neither asking for a new stream nor time gets past such an error. Only the manual refresh
  // below clears it and opens the second stream.
  controller.resubscribeNow()
  vi.advanceTimersByTime(60_000)
  expect(streams).toHaveLength(1)
  expect(shown().subscriptionError).toBe(error)
  expect([told.unauthorized, told.alert, onNotFound].map(({ mock }) => mock.calls.length)).toEqual([
    unauthorized,
    alerts,
    missing
  ])
  controller.refresh("manual-refresh")
  expect(shown().subscriptionError).toBeNull()
  expect(streams).toHaveLength(2)
})

it("comes back when the service has only taken no more for now", () => {
  const { shown, stream, streams } = aFollowedSession()
  // This refusal counts as an interruption: no error is shown, and the stream opens again later.
  stream().onError(refusal("TOO_MANY_REQUESTS"))
  expect(shown()).toMatchObject({ subscriptionError: null, isReconnecting: true })
  vi.advanceTimersByTime(60_000)
  expect(streams).toHaveLength(2)
})

it("says what has ended the stream when that is no error", () => {
  const { shown, stream } = aFollowedSession()
  // A bare string is no Error, so it is wrapped in one and kept as the cause.
  stream().onError("gone")
  expect(shown().subscriptionError).toMatchObject({
    message: "Session subscription failed",
    cause: "gone"
  })
})

it.each([
  { when: "the service has forgotten the place", fail: "cursor" },
  { when: "a change does not fit", fail: "patch" }
])("begins anew when $when, and keeps what is shown meanwhile", ({ fail }) => {
  const session = aFollowedSession()
  session.connect()
  session.send("7", root(aState([1, 2])))
  session.end()
  vi.advanceTimersByTime(60_000)
  expect(session.stream().lastEventId).toBe("7")
  // The cursor error leads to a repair only because this stream was opened after event 7. In the
  // other case the state has two messages, so a path to index 9 cannot be applied.
  if (fail === "cursor") session.stream().onError(refusal("BAD_REQUEST", "cursor_gone"))
  else session.send("8", { op: "replace", path: "/messages/9/status", value: "complete" })
  vi.advanceTimersByTime(60_000)
  expect(session.stream().lastEventId).toBeNull()
  // No cursor means that a whole state will come. Until then the old turns stay, so the page does
  // not go blank.
  expect(session.turns()).toEqual([1, 2])
  expect(session.told.alert).not.toHaveBeenCalled()
  // The id starts over below 7, and the event is taken all the same.
  session.send("0", root(aState([1, 2, 3])))
  expect(session.turns()).toEqual([1, 2, 3])
})

it("opens a silent stream again when the machine wakes, and ignores the old one", () => {
  const session = aFollowedSession()
  session.connect()
  session.send("1", root(aState([1])))
  const old = session.stream()
  session.controller.resubscribeNow()
  // Taken seriously, these two calls would replace the state with an empty one and report the
  // session as missing. Instead, both are only counted as stale.
  old.onData({ id: "2", data: [root(aState([]))] })
  old.onError(refusal("NOT_FOUND"))
  expect(session.streams).toHaveLength(2)
  expect(session.turns()).toEqual([1])
  expect(session.debugStore.getLatest().staleTransportCallbackCount).toBe(2)
})

it("keeps what the live state lets go of, and drops what was cut", () => {
  const session = aFollowedSession()
  session.controller.setHistoricalMessages([1, 2, 3].map((turn) => aMessage(turn)))
  // Turn 3 is in the history and in the live state but shows once. The cut of turn 1 came with the
  // whole state, so turn 1 stays and the history is reported as outdated instead.
  session.send("1", root(aState([3, 4], { historyCuts: [{ fromTurn: 1, throughTurn: 1 }] })))
  expect(session.turns()).toEqual([1, 2, 3, 4])
  // What was cut before may have been read before, too.
  expect(session.told.outdated).toHaveBeenCalledOnce()
  // Index 0 of the live state is turn 3, not turn 1, which only the history holds. It stays
  // visible and is handed over for the cache.
  session.send("2", { op: "remove", path: "/messages/0" })
  expect(session.turns()).toEqual([1, 2, 3, 4])
  expect(session.told.released).toHaveBeenCalledWith([aMessage(3)])
  const cut = { fromTurn: 2, throughTurn: 3 }
  session.send("3", { op: "add", path: "/historyCuts/-", value: cut })
  expect(session.turns()).toEqual([1, 4])
  // Turns 2 and 3 go, and only this cut is told, not the one that the whole state brought along.
  expect(session.told.cut.mock.calls).toEqual([[cut]])
})

it("reads the history again when more has happened than the stream can tell", () => {
  const session = aFollowedSession()
  session.send("1", root(aState([3])))
  session.controller.resubscribeNow()
  // The live state jumps from turn 3 to turn 9, so turns 4 to 8 reached neither the stream nor the
  // history.
  session.send("1", root(aState([9])))
  expect(session.told.outdated).toHaveBeenCalledOnce()
})

it("shows a message once, whoever tells it, and draws nothing anew for what it knows", () => {
  const session = aFollowedSession()
  // Its id differs from the "m2" of the history, yet both are the assistant's message of turn 2.
  // The live one wins.
  const answer = aMessage(2, { id: "live", status: "generating" })
  session.send("1", root({ ...aState([]), messages: [answer] }))
  session.controller.setHistoricalMessages([aMessage(1), aMessage(2)])
  expect(session.shown().sessionState?.messages.map(({ id }) => id)).toEqual(["m1", "live"])
  const before = session.shown()
  // New objects with equal content must give the very same snapshot, or everything that reads it
  // would be drawn again.
  session.controller.setHistoricalMessages([aMessage(1), aMessage(2)])
  expect(session.shown()).toBe(before)

  const chunk = { type: "text", text: "Hi" }
  // Index 0 counts in the live state. On the page the message comes second, after turn 1, whose
  // object must stay the same.
  session.send("2", { op: "add", path: "/messages/0/contentChunks/-", value: chunk })
  expect(session.shown().sessionState?.messages[1]?.contentChunks).toEqual([chunk])
  expect(session.shown().sessionState?.messages[0]).toBe(before.sessionState?.messages[0])
})

it("does nothing more once it is closed", () => {
  const session = aFollowedSession()
  session.send("1", root(aState([1])))
  session.stop()
  session.controller.destroy()
  session.controller.onError(new Error("late"))
  session.controller.onComplete()
  vi.advanceTimersByTime(60_000)
  expect(session.streams).toHaveLength(1)
  expect(session.shown().subscriptionError).toBeNull()
  // The destroy is still the last record, so the late calls have left no trace.
  expect(session.debugStore.getSnapshot().at(-1)).toMatchObject({
    type: "reset",
    reason: "destroy"
  })
})

it("remembers the newest records only", () => {
  const store = new SessionDebugStore("s", { maxRecords: 2 })
  const listener = vi.fn()
  const stop = store.subscribe(listener)
  for (const id of ["1", "2", "3"]) store.recordEventSkipped("1", id, "")
  stop()
  expect(store.getSnapshot()).toMatchObject([{ id: "2" }, { id: "3" }])
  // The type in here must not win: the record below has to carry "connection-state".
  const opened = { type: "state", state: "pending", error: null, hasConnectedOnce: true } as const
  store.recordConnectionState("1", opened)
  expect(store.getSnapshot()[1]).toMatchObject({ type: "connection-state", state: "pending" })
  // Three calls for the three skipped events; the fourth record came after the listener had left.
  expect(listener).toHaveBeenCalledTimes(3)
})
