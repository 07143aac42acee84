/*
 * Asks the service for its minimum version in the background and keeps the last answer for whoever
 * follows the changes, starting with null.
 */
import { Context, Effect, Layer, Schedule, SubscriptionRef, type Stream } from "effect"
import { ServiceClient, toEffectClient } from "../../service/account/index.ts"

/** Follows the oldest version of the app that the service still answers; null when any will do. */
export class MinimumVersion extends Context.Service<
  MinimumVersion,
  { readonly changes: Stream.Stream<string | null> }
>()("updates/MinimumVersion") {
  static readonly layer = Layer.effect(
    MinimumVersion,
    Effect.gen(function* () {
      const { desktop } = toEffectClient(yield* ServiceClient)
      const state = yield* SubscriptionRef.make<string | null>(null)
      const ask = Effect.gen(function* () {
        const { minimumVersion } = yield* desktop.config.query()
        yield* SubscriptionRef.set(state, minimumVersion)
      })
      // The retry sits inside the repeat: a failed question is asked again after a minute, an
      // answered one after an hour. Until a new answer comes, the last one stays. The loop ends
      // with the layer's scope.
      yield* ask.pipe(
        Effect.retry(Schedule.spaced("1 minute")),
        Effect.repeat(Schedule.spaced("1 hour")),
        Effect.forkScoped
      )
      return MinimumVersion.of({ changes: SubscriptionRef.changes(state) })
    })
  )
}
