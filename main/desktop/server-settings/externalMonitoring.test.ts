/*
 * Checks both ways to learn whether monitoring is allowed: the single question for the runtime,
 * where doubt means false, and the stream of answers, which starts over with each account. For the
 * stream, two queues play the synced values and the account generations, and what comes out is
 * collected as pairs of era and answer. Its steps build on each other, since each meets the era
 * and the time that the earlier ones left.
 */
import { it } from "@effect/vitest"
import { Effect, Layer, Queue, Stream } from "effect"
import { afterEach, expect, vi } from "vitest"
import type { SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { transformer } from "#shared/service/transformer.ts"
import { AuthService, runtimeConfig } from "../../service/account/index.ts"
import { QuerySync } from "../../service/query-sync/index.ts"
import { monitoringAnswers } from "./externalMonitoring.ts"
import { isLocalCodeExternalMonitoringAllowed } from "./isLocalCodeExternalMonitoringAllowed.ts"

// Puts the real address back. The stream test expects null at first, which only the hosted service
// gives; at any other the answer is false from the start.
afterEach(() => void vi.restoreAllMocks())

/**
 * Read while the module loads, before a test replaces the getter.
 */
const hosted = runtimeConfig.home.wendleURL
const aSetting = (value: boolean) =>
  ({ externalMonitoringEnabled: { value } }) as unknown as ServiceSettings

it.each<{ when: string; wendleURL: string; settings: ServiceSettings | Error | null; is: boolean }>(
  [
    { when: "the service allows it", wendleURL: hosted, settings: aSetting(true), is: true },
    { when: "the service forbids it", wendleURL: hosted, settings: aSetting(false), is: false },
    { when: "the service has said nothing", wendleURL: hosted, settings: null, is: false },
    { when: "the settings fail", wendleURL: hosted, settings: new Error("Gone"), is: false },
    {
      when: "it is a company's own service",
      wendleURL: "https://oska.example/",
      settings: aSetting(true),
      is: false
    }
  ]
)("lets the runtime report its work only when allowed: $when", async (row) => {
  const { wendleURL, settings, is } = row
  vi.spyOn(runtimeConfig, "home", "get").mockReturnValue({ wendleURL, wendleWsURL: null })
  const read = async () => {
    if (settings instanceof Error) throw settings
    return settings
  }
  expect(await isLocalCodeExternalMonitoringAllowed(read)).toBe(is)
})

it.live("takes no answer from the last run, or from the account before", () =>
  Effect.gen(function* () {
    const values = yield* Queue.unbounded<SyncedValue>()
    const generations = yield* Queue.unbounded<number>()
    const heard: unknown[] = []
    const services = Layer.mergeAll(
      Layer.mock(AuthService, {
        // One snapshot has to come, because the values are watched only after the first.
        getSessionUnsafe: () => null,
        snapshots: Stream.succeed({} as never)
      }),
      Layer.mock(QuerySync, {
        watch: () => Stream.fromQueue(values),
        generations: Stream.fromQueue(generations)
      })
    )
    yield* monitoringAnswers.pipe(
      Stream.runForEach(({ era, isAllowed }) =>
        Effect.sync(() => void heard.push([era, isAllowed]))
      ),
      Effect.provide(services),
      Effect.forkScoped
    )
    // Ten seconds ahead is later than any start of an era in this test, so a value counts as new
    // unless a step gives another time.
    const said = (value: boolean, generation: number, updatedAt = Date.now() + 10_000) =>
      Queue.offer(values, {
        data: transformer.stringify(aSetting(value)),
        updatedAt,
        generation,
        lastWrite: 0
      })
    const hears = (...answers: readonly unknown[]) =>
      Effect.promise(() => vi.waitFor(() => expect(heard).toEqual(answers)))

    // Written a millisecond before this process began, so it counts as kept by the last run and
    // its yes is ignored.
    yield* said(true, 0, performance.timeOrigin - 1)
    yield* Queue.offer(generations, 0)
    // Generation 0 is no later than era 0 and changes nothing. Equal answers in a row are dropped,
    // so the pair is heard once.
    yield* hears([0, null])
    yield* said(true, 0)
    yield* hears([0, null], [0, true])
    yield* Queue.offer(generations, 1)
    yield* hears([0, null], [0, true], [1, null])
    // It was on its way when the account changed.
    yield* said(true, 0)
    // The generation fits, but the value is a second older than the change of account.
    yield* said(true, 1, Date.now() - 1000)
    // The first value that counts in era 1. Had one of the two before it been taken, a [1, true]
    // or a second [0, true] would stand in the list.
    yield* said(false, 1)
    yield* hears([0, null], [0, true], [1, null], [1, false])
  })
)
