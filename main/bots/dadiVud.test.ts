import { TRPCClientError } from "@trpc/client"
import { expect, it, onTestFinished, vi } from "vitest"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { createDesktopDadiVudClient, dadiVudCallFailure } from "./dadiVudClient.ts"
import { BackendNotStarted, runDadiVud, type DadiVudPass, type PassOutcome } from "./runDadiVud.ts"
import { startDadiVud, type DadiVud } from "./startDadiVud.ts"

const ada: AccountIdentity = { userId: "ada", organizationId: "o", workspaceId: "w" }
const backend = { dadiVudHost: {} as DadiVudPass["backend"]["dadiVudHost"] }
const aClient = (query: (path: string) => Promise<unknown>) =>
  ({ query }) as unknown as DadiVudPass["bot"]

it("follows each bot once, again after a pause, and never again one that has ended for good", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const passes: string[] = []
  // What each pass of a bot will give, in order. An error in the list is thrown instead of
  // returned.
  const next: Record<string, (PassOutcome | Error)[]> = {
    resting: ["continue", "ended", "ended_for_good"],
    gone: ["ended_for_good"],
    early: [new BackendNotStarted(), "ended_for_good"],
    failing: [new Error("503"), "ended_for_good"]
  }
  const onError = vi.fn()
  const stop = runDadiVud({
    backend,
    user: ada,
    bot: aClient(async () => ({ kivets: Object.keys(next).map((botId) => ({ botId })) })),
    async runPass({ botId }) {
      passes.push(botId)
      const outcome = next[botId]!.shift()!
      if (outcome instanceof Error) throw outcome
      return outcome
    },
    onError,
    onReport: () => {}
  })
  const ran = (bot: string) => passes.filter((botId) => botId === bot).length
  const all = () => Object.keys(next).map(ran)
  await vi.advanceTimersByTimeAsync(0)
  // "continue" runs the next pass at once, so "resting" already has two, the second of which
  // ended.
  expect(all()).toEqual([2, 1, 1, 1])
  await vi.advanceTimersByTimeAsync(10_000)
  // Ten seconds are enough to try again after a failure, but not after "ended" or a backend that
  // has not started.
  expect(all()).toEqual([2, 1, 1, 2])
  await vi.advanceTimersByTimeAsync(80_000)
  // After 90 seconds in all, each list is used up. "gone" stays at one pass, since it ended for
  // good with its first.
  expect(all()).toEqual([3, 1, 2, 2])
  // A backend that has not started is no error worth telling, so "early" is missing here.
  expect(onError.mock.calls).toEqual([
    ["Dadivud pass failed for the kivet failing", new Error("503")]
  ])
  stop()
})

it("runs for whoever may have bots here, and not for somebody who has left meanwhile", async () => {
  const loaded = Promise.withResolvers<void>()
  const stopRun = vi.fn()
  const run = vi.fn<Awaited<ReturnType<DadiVud["load"]>>["runDadiVud"]>(() => stopRun)
  const followers: Parameters<DadiVud["followDadiVudUser"]>[0][] = []
  const stop = startDadiVud(backend as never, {
    followDadiVudUser: (onUser) => {
      followers.push(onUser)
      return () => {}
    },
    load: async () => {
      await loaded.promise
      return { createDesktopDadiVudClient: () => aClient(async () => null), runDadiVud: run }
    }
  })
  // The test plays the source of users: calling this brings one, and calling what it returns makes
  // them leave.
  const [come] = followers as [(typeof followers)[0]]
  // Comes and leaves while the code is still loading, so no run may start for this user.
  come({ ...ada, userId: "bo" })()
  const leave = come(ada)
  // Now loading ends for both, yet the run is expected once, for the one who stayed.
  loaded.resolve()
  await vi.waitFor(() => expect(run).toHaveBeenCalledOnce())
  expect(run.mock.calls[0]![0].user).toBe(ada)
  leave()
  expect(stopRun).toHaveBeenCalledOnce()
  stop()
})

it("notes of a failed call what was asked, and what came back first", async () => {
  // The body says 500 while the response below says 503, which shows that the status of the
  // response is the one noted.
  const shape = {
    message: "Away",
    code: -32_603,
    data: { code: "SERVICE_UNAVAILABLE", httpStatus: 500, unavailableReason: "moving" }
  }
  const body = JSON.stringify({ error: { json: shape } })
  const client = createDesktopDadiVudClient({
    fetch: async () =>
      new Response(body, { status: 503, headers: { "Content-Type": "application/json" } })
  })
  const failure: unknown = await client
    .query("threads.state", { botId: "chief" })
    .catch((reason: unknown) => reason)
  expect(failure).toBeInstanceOf(TRPCClientError)
  // The bot and the procedure come from the call itself, the code and the reason from the body.
  expect(dadiVudCallFailure(failure)).toEqual({
    botId: "chief",
    procedure: "threads.state",
    httpStatus: 503,
    trpcCode: "SERVICE_UNAVAILABLE",
    unavailableReason: "moving",
    durationMs: expect.any(Number)
  })
})
