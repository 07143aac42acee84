import { Context, Effect, Layer, Ref } from "effect"
import type { ServiceSettings } from "#shared/service/settings.ts"

/** What the service lets its user do, as it last said. */
export class ServerSettings extends Context.Service<
  ServerSettings,
  {
    /** Null until it has said so, and while nobody is signed in. */
    readonly get: Effect.Effect<ServiceSettings | null>
    readonly apply: (settings: ServiceSettings | null) => Effect.Effect<void>
  }
>()("server-settings/ServerSettings") {
  static readonly layer = Layer.effect(
    ServerSettings,
    Effect.map(Ref.make<ServiceSettings | null>(null), (current) => ({
      get: Ref.get(current),
      apply: (settings) => Ref.set(current, settings)
    }))
  )
}
