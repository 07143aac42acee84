/*
 * Connects the windows' calls to the one QuerySync service, which holds all the state; the
 * handlers keep none. Errors of fetch and mutate pass through toQueryFailed, since a window can
 * only be told a QueryFailed. Streams go out through Subscription, invalidations as events,
 * generations and watched values as values.
 */
import { Effect } from "effect"
import { QuerySyncRpcs } from "#shared/desktop/query-sync/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { QuerySync } from "./QuerySync.ts"
import { toQueryFailed } from "./toQueryFailed.ts"

export const querySyncRpcs = QuerySyncRpcs.toLayer(
  Effect.gen(function* () {
    // Taken once when the layer is built, so every handler works on the same copies and
    // generation.
    const sync = yield* QuerySync
    return QuerySyncRpcs.of({
      "querySync.fetch": ({ path, input }) =>
        Effect.mapError(sync.fetch(path, input), toQueryFailed),
      "querySync.mutate": ({ path, input }) =>
        Effect.mapError(sync.mutate(path, input), toQueryFailed),
      "querySync.write": sync.write,
      "querySync.restore": ({ keys }) => sync.snapshot(keys),
      "querySync.persist": sync.persist,
      "querySync.inspect": () => sync.inspect,
      "querySync.invalidate": sync.invalidate,
      "querySync.clear": () => sync.clear,
      "querySync.invalidated": () => Subscription.events(sync.invalidated),
      "querySync.generation": () => Subscription.fromValues(sync.generations),
      "querySync.watch": ({ writer, ...key }) => Subscription.fromValues(sync.watch(key, writer))
    })
  })
)
