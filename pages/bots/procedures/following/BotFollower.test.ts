/*
 * Checks how BotFollower reads, resumes, waits and starts, with fake timers and a client made by
 * hand. aBot queues the answers to threads.start and records each stream that the follower opens.
 * A test then plays the service by calling the listeners of a stream, and counts streams or starts
 * after moving the clock.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it, onTestFinished, vi } from "vitest"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import type { BotStateEvent } from "#shared/service/bots/threads.ts"
import type { DadiVudClient } from "../createDadiVudTRPCClient.ts"
import { BotFollower, type FollowedBot } from "./BotFollower.ts"

interface Stream {
  readonly onData: (event: { readonly id: string; readonly data: BotStateEvent }) => void
  readonly onStarted: () => void
  readonly onError: (error: unknown) => void
  readonly onComplete: () => void
}

const ready = { kind: "ready", state: { botName: "Oska", inbox: [] } } as unknown as BotStanding

/**
 * errorCodeOf finds the code in `data`, while the time to wait is read from the response in
 * `meta`. Without `retryAfter` there is no response, and the follower's own waits apply.
 */
const refused = (code: string, retryAfter?: string): Error =>
  new TRPCClientError("Refused", {
    result: { error: { code: -32_000, message: "", data: { code } } },
    ...(retryAfter && {
      meta: { response: new Response(null, { headers: { "Retry-After": retryAfter } }) }
    })
  })

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal("addEventListener", () => {})
  vi.stubGlobal("removeEventListener", () => {})
  vi.stubGlobal("document", { hidden: false })
  onTestFinished(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
})

/** The service begins the bot as it is told here, and each stream waits for the test. */
function aBot(starts: (BotStanding | Error)[] = []) {
  const streams: (Stream & { readonly lastEventId: string | null; isOpen: boolean })[] = []
  const start = vi.fn(async () => {
    // Once the queue is empty each start succeeds, so a test lists only the answers that matter to
    // it.
    const answer = starts.shift() ?? ready
    if (answer instanceof Error) throw answer
    return answer
  })
  const subscribe = ({ lastEventId }: { lastEventId: string | null }, listeners: Stream) => {
    // `lastEventId` is where the follower asked to go on from, and `isOpen` tells whether it has
    // let go of the stream.
    const stream = { ...listeners, lastEventId, isOpen: true }
    streams.push(stream)
    return { unsubscribe: () => void (stream.isOpen = false) }
  }
  const client = {
    threads: { start: { mutate: start } },
    stream: { state: { subscribe } }
  } as unknown as DadiVudClient
  const follower = new BotFollower("oska", client)
  return { follower, streams, start, now: (): FollowedBot => follower.getSnapshot() }
}

it("shows a bot as it changes, and goes on after a cut where it was", async () => {
  const { follower, streams, start, now } = aBot()
  const leave = follower.join("read")
  const [first] = streams
  first!.onStarted()
  // A whole view has to come first, since patches apply only to a ready state.
  first!.onData({ id: "1", data: { view: ready } })
  first!.onData({
    id: "2",
    data: { patches: [{ op: "replace", path: "/botName", value: "Ledger" }] }
  })
  expect(now()).toMatchObject({ standing: { state: { botName: "Ledger" } }, troubleSince: null })

  // This error has neither code nor status, as when nobody answers. The last known state stays on
  // show.
  first!.onError(new TRPCClientError("cut"))
  expect(first!.isOpen).toBe(false)
  expect(now()).toMatchObject({ standing: { state: { botName: "Ledger" } }, hasFailed: true })
  await vi.advanceTimersByTimeAsync(1000)
  // The second stream asks to go on after "2", the last event that was taken.
  expect(streams.map(({ lastEventId }) => lastEventId)).toEqual([null, "2"])
  streams[1]!.onStarted()
  expect(now()).toMatchObject({ hasFailed: false, troubleSince: null })

  // A change that meets something else than the service thinks: the whole state comes again.
  streams[1]!.onData({
    id: "3",
    data: { patches: [{ op: "remove", path: "/threads/4" }] as never }
  })
  // The state has no such path, so the patch throws. The follower forgets its event id and opens a
  // new stream at once, without the clock moving.
  expect(streams.at(-1)!.lastEventId).toBeNull()
  leave()
  expect(streams.some(({ isOpen }) => isOpen)).toBe(false)
  expect(start).not.toHaveBeenCalled()
})

it("comes back no sooner than told, also when its user presses for it", async () => {
  const { follower, streams } = aBot()
  follower.join("read")
  streams[0]!.onError(refused("SERVICE_UNAVAILABLE", "60"))
  // retry() asks for a wait of 0 ms, but the longer of that and the rest of the 60 seconds counts.
  // Nothing opens at 59 seconds, and the second stream does at 60.
  follower.retry()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(streams).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1000)
  expect(streams).toHaveLength(2)
})

it("follows no more where the user may not", async () => {
  const { follower, streams, now } = aBot()
  follower.join("read")
  streams[0]!.onError(refused("FORBIDDEN"))
  // For a refusal like this no next attempt is planned, so even ten minutes bring no second
  // stream.
  await vi.advanceTimersByTimeAsync(600_000)
  expect(streams).toHaveLength(1)
  expect(now().errorCode).toBe("FORBIDDEN")
})

it("starts a bot once for all who look, again while the service is away, and never one that has ended", async () => {
  const ended: BotStanding = { kind: "ended", name: "Ledger" }
  const { follower, start, now } = aBot([refused("SERVICE_UNAVAILABLE"), ended, ready])
  follower.join("read")
  expect(start).not.toHaveBeenCalled()
  follower.join("start")
  follower.join("start")
  await vi.advanceTimersByTimeAsync(60_000)
  expect(start).toHaveBeenCalledTimes(2)
  // An ended bot is an answer, too: it counts as started, and from then on the follower only
  // follows.
  expect(now().standing).toEqual(ended)
  follower.startAgain()
  // Moving by 0 ms lets the promises of the call settle.
  await vi.advanceTimersByTimeAsync(0)
  expect(start.mock.lastCall).toEqual([
    expect.objectContaining({ botId: "oska", again: true }),
    expect.anything()
  ])
  expect(now().standing).toEqual(ready)
})

it("says so when a start was refused for good, until its user tries again", async () => {
  const { follower, start, now } = aBot([refused("BAD_REQUEST"), ready])
  follower.join("start")
  await vi.advanceTimersByTimeAsync(600_000)
  // BAD_REQUEST is not among the passing codes, so no timer is set and the one call remains the
  // only one.
  expect([start.mock.calls.length, now().hasStartFailed]).toEqual([1, true])
  // The bot has not started yet and a viewer still wants it to, so retrying calls threads.start
  // again instead of opening a stream.
  follower.retry()
  await vi.advanceTimersByTimeAsync(0)
  expect(now()).toMatchObject({ standing: ready, hasStartFailed: false, isRetrying: false })
})
