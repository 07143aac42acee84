/*
 * Copies what the service says into ServerSettings for as long as the layer lives. It waits for
 * the first snapshot of the account before it watches the settings query, in a fiber that ends
 * with the layer's scope. A failure is logged and goes no further.
 */
import { Effect, Layer, Stream } from "effect"
import { isDeepStrictEqual } from "node:util"
import type { ServiceSettings } from "#shared/service/settings.ts"
import { transformer } from "#shared/service/transformer.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { AuthService } from "../../service/account/index.ts"
import { QuerySync } from "../../service/query-sync/index.ts"
import { ServerSettings } from "./ServerSettings.ts"
import { settingsQuery } from "./settingsQuery.ts"

const logger = getLogger("server-settings")

/** Keeps the settings those that the service tells its user. */
export const followServerSettings = Layer.effectDiscard(
  Effect.gen(function* () {
    const { getSessionUnsafe, forgetWith, snapshots } = yield* AuthService
    const { watch } = yield* QuerySync
    const settings = yield* ServerSettings
    // Text that can't be parsed throws here, and the caller turns that into a warning. Each parse
    // makes new objects, so only a deep comparison can tell that nothing has changed and spare the
    // listeners.
    const take = Effect.fnUntraced(function* (data: string) {
      const next = transformer.parse<ServiceSettings>(data)
      if (!isDeepStrictEqual(yield* settings.get, next)) yield* settings.apply(next)
    })

    // Handed over before the watching begins, so no settings are applied before there is a way to
    // clear them.
    yield* forgetWith(settings.apply(null))
    // What the last run has kept comes at once, and without the service nothing else does.
    yield* Stream.unwrap(Effect.as(Stream.runHead(snapshots), watch(settingsQuery))).pipe(
      Stream.runForEach((value) =>
        value && "data" in value && getSessionUnsafe()
          ? Effect.catchCause(take(value.data), warn("desktop_query_sync_settings_unreadable"))
          : Effect.void
      ),
      Effect.catchCause(warn("desktop_query_sync_settings_watch_failed")),
      Effect.forkScoped
    )
  })
)

/**
 * Takes the place of the failed effect and succeeds, so one bad value doesn't stop those after it.
 */
const warn = (message: string) => (cause: unknown) =>
  Effect.sync(() => logger.warn(message, { cause }))
