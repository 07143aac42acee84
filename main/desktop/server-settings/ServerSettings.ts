import { Context, Effect, Layer, Stream, SubscriptionRef } from "effect"
import type { ServiceSettings } from "#shared/service/settings.ts"

/** What the service lets its user do, as it last said. */
export class ServerSettings extends Context.Service<
  ServerSettings,
  {
    /** Null until it has said so, and while nobody is signed in. */
    readonly get: Effect.Effect<ServiceSettings | null>
    /** The settings, then each change. */
    readonly changes: Stream.Stream<ServiceSettings | null>
    readonly apply: (settings: ServiceSettings | null) => Effect.Effect<void>
  }
>()("server-settings/ServerSettings") {
  static readonly layer = Layer.effect(
    ServerSettings,
    Effect.map(SubscriptionRef.make<ServiceSettings | null>(null), (current) => ({
      get: SubscriptionRef.get(current),
      changes: SubscriptionRef.changes(current),
      apply: (settings) => SubscriptionRef.set(current, settings)
    }))
  )
}
