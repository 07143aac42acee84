import { Effect } from "effect"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("updates")

/** The channel that the user chose. */
export const CHANNEL_KEY = "updateChannel"
/** The channel that this version came from when they chose. */
export const CHANNEL_DEFAULT_KEY = "updateChannelDefault"

export interface KeyValues {
  readonly get: (key: string) => Effect.Effect<string | undefined, unknown>
  readonly set: (key: string, text: string) => Effect.Effect<void, unknown>
  readonly remove: (key: string) => Effect.Effect<void, unknown>
}

/** Keeps the choice for the next start. It never fails: without it this run has its channel anyway. */
export function makeChannelSettings(kv: KeyValues) {
  const store = (key: string, value: unknown) => kv.set(key, JSON.stringify(value))
  return {
    read: (key: string): Effect.Effect<unknown> =>
      attempt(
        "read",
        Effect.map(kv.get(key), (text) => (text === undefined ? undefined : parseJson(text)))
      ),
    // The channel comes last: until it is stored, the earlier choice holds.
    write: (channel: string, channelDefault: string): Effect.Effect<void> =>
      attempt(
        "write",
        Effect.andThen(store(CHANNEL_DEFAULT_KEY, channelDefault), store(CHANNEL_KEY, channel))
      ),
    clear: attempt(
      "clear",
      Effect.andThen(kv.remove(CHANNEL_KEY), kv.remove(CHANNEL_DEFAULT_KEY))
    ) as Effect.Effect<void>
  }
}

const attempt = <Value>(
  operation: "read" | "write" | "clear",
  effect: Effect.Effect<Value, unknown>
) =>
  effect.pipe(
    Effect.catch((cause) =>
      Effect.sync(() => {
        logger.warn("desktop_updates_channel_store_failed", { operation, cause })
        return undefined
      })
    )
  )
