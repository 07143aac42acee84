import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { FrameFromComputer, FrameToComputer } from "#shared/service/local-bridge/frames.ts"
import { LOCAL_BRIDGE_MAX_FRAME_BYTES } from "#shared/service/local-bridge/localBridge.ts"
import type { JsonRpcMessage } from "../../files-layer/index.ts"
import {
  LOCAL_BRIDGE_DESKTOP_MAX_WAITING_FRAMES,
  LOCAL_BRIDGE_DESKTOP_SEND_BUDGET,
  LOCAL_BRIDGE_TIMING as timing
} from "../limits.ts"
import type { ConnectionHandlers } from "../socket/connectLocalBridgeSocket.ts"
import { LocalBridgeOpenError } from "../socket/LocalBridgeOpenError.ts"
import type { SessionFilesLayer } from "./LocalBridgeDesktopSession.ts"
import type { SessionEvent } from "./sessionEvents.ts"
import { startLocalBridgeDesktopSession } from "./startLocalBridgeDesktopSession.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const refusedWith = (httpStatus: number) =>
  new LocalBridgeOpenError({ reason: "rejected", httpStatus })

/** A session whose both ends are in the test's hands. */
function startSession({
  filesLayerStart = Promise.resolve()
}: { readonly filesLayerStart?: Promise<void> } = {}) {
  const got: JsonRpcMessage[] = []
  const sent: FrameFromComputer[] = []
  const states: string[] = []
  const events: SessionEvent[] = []
  /** One for each attempt that is to fail. */
  const failures: LocalBridgeOpenError[] = []
  let handlers: ConnectionHandlers
  let attemptCount = 0
  const filesLayer: SessionFilesLayer = {
    start: () => filesLayerStart,
    send: (message) => Promise.resolve(void got.push(message)),
    close: () => Promise.resolve()
  }
  const started = startLocalBridgeDesktopSession({
    chatId: null,
    filesLayer,
    onStateChange: (state) => states.push(state),
    onSessionEvent: (event) => events.push(event),
    async connect(given) {
      attemptCount++
      const failure = failures.shift()
      if (failure) throw failure
      handlers = given
      return {
        isViaProxy: false,
        send: (text) => sent.push(JSON.parse(text) as FrameFromComputer) > 0,
        close: () => {},
        terminate: () => {}
      }
    }
  })
  return {
    started,
    got,
    sent,
    states,
    events,
    failures,
    attempts: () => attemptCount,
    say: (...frames: readonly FrameToComputer[]) => {
      for (const frame of frames) handlers.onFrame(JSON.stringify(frame))
      return vi.advanceTimersByTimeAsync(0)
    },
    drop: (closeCode = 1006) => {
      handlers.onClose(handlers.connectionId, closeCode)
      return vi.advanceTimersByTimeAsync(0)
    },
    answer: (id: number, result: object = {}) =>
      filesLayer.onmessage?.({ jsonrpc: "2.0", id, result })
  }
}

async function openSession() {
  const session = startSession()
  await session.started
  return session
}

const call = (seq: number, id = seq): Extract<FrameToComputer, { kind: "mcp" }> => ({
  kind: "mcp",
  seq,
  chatId: "chat",
  message: { jsonrpc: "2.0", id, method: "tools/call", params: { name: "bash", arguments: {} } }
})
const idsOf = (messages: readonly JsonRpcMessage[]) => messages.map(({ id }) => id)
const numbersOf = (frames: readonly FrameFromComputer[]) =>
  frames.flatMap((frame) => (frame.kind === "mcp" ? [frame.seq] : []))

it("puts frames in order, and drops those that came before", async () => {
  const { got, sent, say } = await openSession()
  await say(call(1), call(3), call(3), call(1), call(2), call(3))
  await vi.advanceTimersByTimeAsync(timing.gapWaitMs)
  expect(idsOf(got)).toEqual([1, 2, 3])
  expect(sent).toEqual([])
})

it("asks for what is missing as long as it is missing, and holds only so many frames", async () => {
  const { got, sent, say } = await openSession()
  const last = 3 + LOCAL_BRIDGE_DESKTOP_MAX_WAITING_FRAMES
  await say(call(1), ...Array.from({ length: last - 2 }, (_, index) => call(index + 3)))
  await vi.advanceTimersByTimeAsync(2 * timing.gapWaitMs)
  expect(sent).toEqual([
    { kind: "resend", lastSeq: 1 },
    { kind: "resend", lastSeq: 1 }
  ])
  await say(call(2))
  expect(got).toHaveLength(last - 1)
  await say(call(last))
  expect(idsOf(got).at(-1)).toBe(last)
})

it("hands a request on once, though it comes again while it is under way", async () => {
  const { got, say, answer } = await openSession()
  await say(call(1, 7), call(2, 7))
  expect(got).toHaveLength(1)
  answer(7)
  await say(call(3, 8))
  expect(idsOf(got)).toEqual([7, 8])
})

it("lets nobody in before the files layer has started", async () => {
  const filesLayerStart = Promise.withResolvers<void>()
  const { attempts, started } = startSession({ filesLayerStart: filesLayerStart.promise })
  await vi.advanceTimersByTimeAsync(0)
  expect(attempts()).toBe(0)
  filesLayerStart.resolve()
  await started
  expect(attempts()).toBe(1)
})

it("sends again what a heartbeat later has not arrived", async () => {
  const { sent, say, answer } = await openSession()
  for (const id of [1, 2, 3, 4, 5, 6]) answer(id)
  await say({ kind: "heartbeat", lastSeq: 4 })
  expect(numbersOf(sent)).toEqual([1, 2, 3, 4, 5, 6])
  await vi.advanceTimersByTimeAsync(timing.heartbeatMs)
  await say({ kind: "heartbeat", lastSeq: 4 })
  expect(numbersOf(sent).slice(6)).toEqual([5, 6])
})

it("sends no more at once than the budget allows", async () => {
  const { sent, answer } = await openSession()
  const { frames, windowMs } = LOCAL_BRIDGE_DESKTOP_SEND_BUDGET
  for (let id = 0; id < frames + 5; id++) answer(id)
  expect(sent).toHaveLength(frames)
  await vi.advanceTimersByTimeAsync(windowMs)
  expect(numbersOf(sent)).toHaveLength(frames + 5)
})

it("says of an answer that fits into no frame how to get less", async () => {
  const { sent, say, answer } = await openSession()
  await say(call(1, 7))
  answer(7, { text: "x".repeat(LOCAL_BRIDGE_MAX_FRAME_BYTES) })
  // Nobody has asked for this one.
  answer(8, { text: "x".repeat(LOCAL_BRIDGE_MAX_FRAME_BYTES) })
  answer(9)
  expect(sent).toMatchObject([
    {
      seq: 1,
      message: {
        id: 7,
        result: {
          isError: true,
          resultType: "complete",
          content: [{ text: expect.stringContaining("(8.1 MiB, at most 8 MiB)") as string }],
          structuredContent: { code: "result_too_large", details: { tool: "bash" } }
        }
      }
    },
    { seq: 2, message: { id: 9 } }
  ])
})

it.each([
  { when: "another chat", chatId: "other" },
  { when: "no chat", chatId: undefined as never }
])("ends when a frame names $when", async ({ chatId }) => {
  const { got, states, events, say } = await openSession()
  await say(call(1), { ...call(2), chatId })
  expect(idsOf(got)).toEqual([1])
  expect(states.at(-1)).toBe("failed")
  expect(events.at(-1)).toMatchObject({ kind: "ended", reason: "chat_mismatch" })
})

it("ends when the service lives and the workspace says nothing", async () => {
  const { states, events, say } = await openSession()
  for (let ms = 0; ms < timing.podSilenceMs; ms += 10_000) {
    await say({ kind: "ping" })
    await vi.advanceTimersByTimeAsync(10_000)
  }
  expect(events.slice(1)).toMatchObject([{ kind: "ended", reason: "pod_silent" }])
  expect(states).toEqual(["connected", "ended"])
})

it("comes back with all that may be lost, and nobody notices a short interruption", async () => {
  const { sent, states, events, say, drop, answer } = await openSession()
  await say(call(1))
  answer(1)
  await drop()
  expect(sent.slice(1)).toMatchObject([
    { kind: "resend", lastSeq: 1 },
    { kind: "mcp", seq: 1 }
  ])
  await vi.advanceTimersByTimeAsync(timing.reconnectingNoticeMs)
  expect(states).toEqual(["connected", "connected"])
  expect(events.map(({ kind }) => kind)).toEqual(["connected", "dropped"])
})

it("gives a service that restarts a moment", async () => {
  vi.spyOn(Math, "random").mockReturnValue(0.5)
  const { attempts, drop } = await openSession()
  await drop(1012)
  expect(attempts()).toBe(1)
  await vi.advanceTimersByTimeAsync(2000)
  expect(attempts()).toBe(2)
  vi.restoreAllMocks()
})

it("tries again when the service is busy, and not when it says no", async () => {
  const { states, events, failures, drop } = await openSession()
  failures.push(refusedWith(429), refusedWith(503))
  await drop()
  await vi.advanceTimersByTimeAsync(timing.reconnectingNoticeMs)
  expect(states.at(-1)).toBe("connected")
  failures.push(refusedWith(403))
  await drop()
  expect(events.at(-1)).toMatchObject({
    reason: "reconnect_refused",
    lastAttempt: { errorType: "http_status", httpStatus: 403 },
    attemptCount: 5
  })
})

it("gives up when it was cut off for too long since the last frame", async () => {
  const { states, events, failures, say } = await openSession()
  await say({ kind: "heartbeat", lastSeq: 0 })
  const cause = Object.assign(new Error("refused"), { code: "ECONNREFUSED" })
  const failure = new LocalBridgeOpenError({ reason: "connection_failed", cause })
  failures.push(...Array.from({ length: 1000 }, () => failure))
  await vi.advanceTimersByTimeAsync(timing.reconnectGraceMs - 1)
  expect(states).toEqual(["connected", "reconnecting"])
  await vi.advanceTimersByTimeAsync(1)
  expect(states.at(-1)).toBe("failed")
  expect(events.slice(1)).toMatchObject([
    { kind: "dropped", cause: "socket_silent", closeCode: null },
    {
      reason: "reconnect_grace_expired",
      lastAttempt: { errorType: "refused", errorCode: "ECONNREFUSED" }
    }
  ])
})

it.each([
  { when: "the service says no", refusal: refusedWith(404), type: "http_status" },
  { when: "the files layer doesn't", refusal: null, type: "files_layer_failed" }
])("doesn't start when $when", async ({ refusal, type }) => {
  const filesLayerStart = Promise.withResolvers<void>()
  const { failures, started, events } = startSession({ filesLayerStart: filesLayerStart.promise })
  const failed = expect(started).rejects.toBeInstanceOf(LocalBridgeOpenError)
  if (refusal) {
    failures.push(refusal)
    filesLayerStart.resolve()
  } else filesLayerStart.reject(new Error("No process"))
  await failed
  expect(events).toMatchObject([{ kind: "open_failed", failure: { errorType: type } }])
})
