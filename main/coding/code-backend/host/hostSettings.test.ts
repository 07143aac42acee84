import { expect, it } from "@effect/vitest"
import { Effect, PubSub, Stream } from "effect"
import { afterEach, vi } from "vitest"
import type { PrAutomations } from "#shared/desktop/agent-runtime/settings.ts"
import type { PrAutomationsState } from "#shared/desktop/code-settings/rpc.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { runtimeConfig } from "../../../service/account/index.ts"
import { isLocalCodeExternalMonitoringAllowed } from "./isLocalCodeExternalMonitoringAllowed.ts"
import { prAutomationsStates, toState } from "./prAutomations.ts"

const off = { enabled: false, lock: null }
const defaults: PrAutomations = {
  available: true,
  autoFix: off,
  autoMerge: off,
  archiveOnMerge: off
}
const fixing: PrAutomations = { ...defaults, autoFix: { enabled: true, lock: null } }

it.effect("tells the defaults of pull requests, and each change once", () =>
  Effect.gen(function* () {
    const changes = yield* PubSub.unbounded<void>()
    const saved = yield* PubSub.unbounded<PrAutomationsState>()
    let current: PrAutomations | null = defaults
    const read = vi.fn(async () => current ?? Promise.reject(new Error("Gone")))
    const states: PrAutomationsState[] = []
    const host = { read, changes: Stream.fromPubSub(changes) }
    yield* prAutomationsStates(host, Stream.fromPubSub(saved)).pipe(
      Stream.runForEach((state) => Effect.sync(() => void states.push(state))),
      Effect.forkScoped({ startImmediately: true })
    )
    const see = (...expected: readonly PrAutomationsState[]) =>
      Effect.promise(() => vi.waitFor(() => expect(states).toEqual(expected)))
    yield* see(toState(defaults))
    yield* PubSub.publish(saved, toState(fixing))
    yield* see(toState(defaults), toState(fixing))
    // The runtime tells of the same change.
    current = fixing
    yield* PubSub.publish(changes, undefined)
    yield* Effect.promise(() => vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2)))
    current = null
    yield* PubSub.publish(changes, undefined)
    yield* see(toState(defaults), toState(fixing), { status: "unavailable" })
  })
)

afterEach(() => void vi.restoreAllMocks())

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
