import type { MinimumVersionState } from "#shared/updates/rpc.ts"
import { Context, Effect, Layer, Schedule, SubscriptionRef, type Stream } from "effect"
import { ServiceClient, toEffectClient } from "../account/index.ts"
import { isBelowMinimum } from "./isBelowMinimum.ts"

/** Follows which version of the app the service still answers. */
export class MinimumVersion extends Context.Service<
  MinimumVersion,
  { readonly changes: Stream.Stream<MinimumVersionState> }
>()("updates/MinimumVersion") {
  static readonly layer = (currentVersion: string) =>
    Layer.effect(
      MinimumVersion,
      Effect.gen(function* () {
        const { desktop } = toEffectClient(yield* ServiceClient)
        const state = yield* SubscriptionRef.make<MinimumVersionState>(null)
        const ask = Effect.gen(function* () {
          const { minimumVersion } = yield* desktop.config.query()
          yield* SubscriptionRef.set(state, toState(currentVersion, minimumVersion))
        })
        yield* ask.pipe(
          Effect.retry(Schedule.spaced("1 minute")),
          Effect.repeat(Schedule.spaced("1 hour")),
          Effect.forkScoped
        )
        return MinimumVersion.of({ changes: SubscriptionRef.changes(state) })
      })
    )
}

function toState(currentVersion: string, minimumVersion: string | null): MinimumVersionState {
  if (minimumVersion === null || !isBelowMinimum(currentVersion, minimumVersion)) return null
  return { reason: "outdated", currentVersion, minimumVersion, dialog: { status: "managed" } }
}
