/*
 * Drives the stream of pull request defaults with a made-up host and compares everything it has
 * told so far after each step. One hub carries the signals that something changed, the other
 * carries states the user has saved; a forked fiber collects what comes out of both. The order
 * matters: the first state is awaited before anything is published, as a hub keeps nothing for
 * those who subscribe later.
 */
import { expect, it } from "@effect/vitest"
import { Effect, PubSub, Stream } from "effect"
import { vi } from "vitest"
import type { PrAutomations } from "#shared/desktop/agent-runtime/settings.ts"
import type { PrAutomationsState } from "#shared/desktop/code-settings/rpc.ts"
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
    // With `current` at null the read rejects, which the stream has to turn into the unavailable
    // state instead of failing.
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
    // The first read belongs to the start, the second to this signal. Waiting for it makes sure
    // the read found `fixing`, equal to what was saved, before `current` becomes null. The last
    // check then shows that the equal state was not told twice.
    yield* Effect.promise(() => vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2)))
    current = null
    yield* PubSub.publish(changes, undefined)
    yield* see(toState(defaults), toState(fixing), { status: "unavailable" })
  })
)
