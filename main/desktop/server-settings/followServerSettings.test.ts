import { it } from "@effect/vitest"
import { Deferred, Effect, Layer, Queue, Stream } from "effect"
import { expect } from "vitest"
import type { SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { transformer } from "#shared/service/transformer.ts"
import { AuthService } from "../../service/account/index.ts"
import { QuerySync } from "../../service/query-sync/index.ts"
import { followServerSettings } from "./followServerSettings.ts"
import { ServerSettings } from "./ServerSettings.ts"

const settings = (isOn: boolean) => ({ workTabEnabled: { value: isOn } }) as ServiceSettings
const synced = (data: string): SyncedValue => ({
  data,
  updatedAt: 1,
  lastWrite: 0,
  generation: 0
})
const said = (isOn: boolean) => synced(transformer.stringify(settings(isOn)))

it.effect("takes what the service says to who is signed in, and only what is new", () =>
  Effect.gen(function* () {
    const values = yield* Queue.unbounded<SyncedValue>()
    const applied: (ServiceSettings | null)[] = []
    // Holds back the first snapshot, and with it the watching, until the test completes it.
    const isRestored = yield* Deferred.make<never>()
    let isSignedIn = false
    const parts = [
      Layer.mock(AuthService, {
        getSessionUnsafe: () => (isSignedIn ? ({} as never) : null),
        forgetWith: () => Effect.void,
        snapshots: Stream.fromEffect(Deferred.await(isRestored))
      }),
      Layer.mock(QuerySync, { watch: () => Stream.fromQueue(values) }),
      Layer.mock(ServerSettings, {
        get: Effect.sync(() => applied.at(-1) ?? null),
        apply: (next) => Effect.sync(() => void applied.push(next))
      })
    ] as const
    // A skipped value leaves no trace to wait for. The two yields give the forked fiber its turns
    // to take the value and deal with it before the test goes on.
    const tell = Effect.fnUntraced(function* (value: SyncedValue) {
      yield* Queue.offer(values, value)
      yield* Effect.yieldNow
      yield* Effect.yieldNow
    })
    yield* Effect.gen(function* () {
      yield* tell(said(true))
      expect(applied).toEqual([])
      isSignedIn = true
      yield* Deferred.succeed(isRestored, {} as never)
      // The value offered earlier still waits in the queue. More turns are needed here, as the
      // stream has to start first.
      yield* Effect.repeat(Effect.yieldNow, { times: 10 })
      expect(applied).toEqual([settings(true)])
      isSignedIn = false
      // Differs from what is applied, but nobody is signed in, so it is passed over.
      yield* tell(said(false))
      isSignedIn = true
      // Equal to what is applied, so it isn't applied again.
      yield* tell(said(true))
      // Carries no data and leaves the settings as they are.
      yield* tell({ clearedAt: 2, generation: 0 })
      // Can't be parsed, which must not end the watching: the value after it still gets through.
      yield* tell(synced("no JSON"))
      yield* tell(said(false))
      expect(applied).toEqual([settings(true), settings(false)])
    }).pipe(Effect.provide(followServerSettings.pipe(Layer.provide([...parts]))))
  })
)
