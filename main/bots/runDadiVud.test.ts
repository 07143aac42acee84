/*
 * Runs runDadiVud against a pretend bot service, whose answers are scripted for each bot, and a
 * pretend computer, then reads back the passes the service received. Time is faked, so pauses of
 * up to a minute go by at once and the counts at a given moment are exact. In most tests one pass
 * answers the script and the next carries the reports that came of it, so the order of the passes
 * is what is checked.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import type { DesktopOrder } from "#shared/service/bots/desktop.ts"
import {
  BotWorkDeclined,
  BotWorkWaits,
  type BotSessionNews,
  type DadiVudHost
} from "../coding/code-backend/index.ts"
import { ada, aBotService, aRefusal } from "./fixtures/aBotService.ts"
import type { BotComputer } from "./passes/BotComputer.ts"
import { runDadiVud } from "./runDadiVud.ts"

const start = (idempotencyKey: string): DesktopOrder => ({
  kind: "start",
  idempotencyKey,
  threadId: "thread",
  inboxItemId: idempotencyKey,
  folder: "/work",
  prompt: "Look"
})

function run(
  answers: Parameters<typeof aBotService>[0],
  host: Partial<Record<keyof DadiVudHost, unknown>> | null = null
) {
  // Comes before runDadiVud starts, since a pause begun on the real clock would not move with
  // advanceTimersByTimeAsync.
  vi.useFakeTimers()
  const service = aBotService(answers)
  const listeners: Parameters<BotComputer["follow"]>[0][] = []
  // A host with no bots and no work. A test overrides just the members it is about; with host left
  // at null, findHost gives null and canStartLocal false.
  const known = {
    activeBots: new Set<string>(),
    isOf: () => true,
    readNews: async () => [],
    noteHeard: () => {},
    workingThreads: () => new Set<string>(),
    endWork: async () => {},
    ...host
  } as unknown as DadiVudHost
  const onError = vi.fn()
  const tell = vi.fn(async () => {})
  const stop = runDadiVud({
    client: service.client,
    user: ada,
    computer: {
      clientId: "here",
      machine: "Ada's laptop",
      canStartLocal: async () => host !== null,
      findHost: async () => host && known,
      startHost: async () => host && known,
      // Keeps the listener so that a test can itself play the part of a session that has changed.
      follow: (listener) => void listeners.push(listener)
    },
    notices: { tell, closeAnswered: async () => {} },
    onError,
    onReport: () => {}
  })
  // Stops the loops while time is still faked, so none of them goes on under the real clock into
  // the next test.
  onTestFinished(() => {
    stop()
    vi.useRealTimers()
  })
  const passesOf = (id: string) => service.passes.filter(({ botId }) => botId === id)
  return { ...service, passesOf, onError, tell, listeners, stop }
}

it("follows each bot at its own pace, and asks no sooner than told", async () => {
  // The failing bot waits 10 s and is asked again before 15 s. The busy one waits the longer of 10
  // s and its Retry-After, so its second pass comes at 60 s. The resting one leaves its loop and
  // is taken up again by the next list, at 30 s.
  const { passesOf, onError } = run({
    hasty: Array.from({ length: 100 }, () => ({})),
    resting: [{ outcome: "ended" }],
    failing: [new Error("lost")],
    busy: [aRefusal({ code: "SERVICE_UNAVAILABLE" }, { "Retry-After": "60" })]
  })
  const all = () => ["hasty", "resting", "failing", "busy"].map((id) => passesOf(id).length)
  await vi.advanceTimersByTimeAsync(0)
  expect(all()).toEqual([1, 1, 1, 1])
  await vi.advanceTimersByTimeAsync(15_000)
  expect(all()).toEqual([5, 1, 2, 1])
  await vi.advanceTimersByTimeAsync(50_000)
  expect(all()).toEqual([7, 2, 2, 2])
  // Refusals and lost connections are both reported, once each; an ended pass is no failure and is
  // missing here.
  expect(onError.mock.calls.map(([what]) => what)).toEqual([
    "Dadivud pass failed for the kivet failing",
    "Dadivud pass failed for the kivet busy"
  ])
})

it("reports what came of each order, once the service can hear it, and leaves open what can't be told", async () => {
  const outcomes: Record<string, unknown[]> = {
    good: [{ localSessionId: "s", turnId: null }],
    declined: [new BotWorkDeclined()],
    unread: [new BotWorkWaits(), { localSessionId: "t", turnId: null }],
    broken: [new Error("There is no folder /work")]
  }
  // The keys of outcomes double as idempotency keys, so orders[2] is the one called unread.
  const orders = Object.keys(outcomes).map(start)
  const begin = async ({ idempotencyKey }: { idempotencyKey: string }) => {
    // Takes the next outcome off the list, so a second start of unread succeeds where the first
    // had to wait.
    const outcome = outcomes[idempotencyKey]!.shift()
    if (outcome instanceof Error) throw outcome
    return outcome
  }
  const { passesOf } = run(
    { oska: [{ orders }, new Error("lost"), { orders: [orders[2]!] }] },
    { start: begin }
  )
  await vi.advanceTimersByTimeAsync(20_000)
  const told = [
    { idempotencyKey: "good", result: { kind: "done", localSessionId: "s" } },
    { idempotencyKey: "declined", result: { kind: "declined" } },
    { idempotencyKey: "broken", result: { kind: "failed", reason: "There is no folder /work" } }
  ]
  // The second pass carries the reports but is lost, so the third carries the same ones again.
  // Unread is in neither, as its start threw BotWorkWaits; the third answer orders it once more,
  // and the fourth pass tells that it is done.
  expect(passesOf("oska").map(({ reports }) => reports)).toEqual([
    [],
    told,
    told,
    [{ idempotencyKey: "unread", result: { kind: "done", localSessionId: "t" } }]
  ])
})

it("ends the held pass when a session has news, and tells them once", async () => {
  const news: BotSessionNews[] = []
  // Empties the array in place, which is why readNews hands out a copy: the reports already sent
  // would otherwise lose their content too.
  const heard = vi.fn(() => void news.splice(0))
  const { passesOf, listeners } = run(
    { oska: [] },
    { readNews: async () => [...news], noteHeard: heard }
  )
  // Lets the first pass reach the service. It has no scripted answer and stays open until the news
  // ends it.
  await vi.advanceTimersByTimeAsync(0)
  const idle: BotSessionNews = {
    localSessionId: "s",
    threadId: "thread",
    status: "idle",
    lastWords: "Done",
    updatedAt: 1
  }
  news.push(idle)
  listeners[0]!.onSession("s")
  await vi.advanceTimersByTimeAsync(0)
  expect(passesOf("oska").map(({ reports }) => reports)).toEqual([[], [idle]])
})

it("ends what an archived bot does here, though no list has it", async () => {
  // Both bots are at work here, but the second id belongs to the user bo, so it must be neither
  // asked about nor ended.
  const active = new Set(["dadivud--ada--home--gone", "dadivud--bo--home--other"])
  const endWork = vi.fn(async (id: string) => void active.delete(id))
  const { passesOf, kivets } = run(
    { gone: [{ outcome: "ended_for_good" }], other: [] },
    { activeBots: active, endWork }
  )
  // Done before the first list is answered, so gone can be found through activeBots alone.
  kivets.splice(0)
  // Long enough for further lists. Since endWork has taken the id out of active, they don't follow
  // the bot again and it keeps its single pass.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(endWork.mock.calls).toEqual([["dadivud--ada--home--gone"]])
  expect([passesOf("gone").length, passesOf("other").length]).toEqual([1, 0])
})

it("ends what an archived thread does here, and nothing of the others", async () => {
  const working = new Set(["thread", "other"])
  const endWork = vi.fn(async (_id: string, thread: string) => void working.delete(thread))
  const { archivedThreads } = run({ oska: [{}, {}] }, { workingThreads: () => working, endWork })
  await vi.advanceTimersByTimeAsync(0)
  expect(endWork).not.toHaveBeenCalled()
  // Of these two, just the first is at work here, and of the two at work just the first is
  // archived; endWork is called for what is in both.
  archivedThreads.push("thread", "long gone")
  await vi.advanceTimersByTimeAsync(5000)
  expect(endWork.mock.calls).toEqual([["dadivud--ada--home--oska", "thread"]])
})

it("says to an older service only what it knows", async () => {
  const refusal = aRefusal({
    code: "BAD_REQUEST",
    zodError: { fieldErrors: {}, formErrors: ['Unrecognized key: "canStartLocal"'] }
  })
  // The first pass is refused for its key and the second goes without it. The third shows that the
  // key stays away, and the silent onError that the refusal counts as no failure.
  const { passes, onError } = run({ oska: [refusal, {}] })
  await vi.advanceTimersByTimeAsync(5000)
  expect(passes.map((pass) => "canStartLocal" in pass)).toEqual([true, false, false])
  expect(onError).not.toHaveBeenCalled()
})
