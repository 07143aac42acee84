import { Effect, Layer, Stream } from "effect"
import type { ClientEnv } from "#shared/service/client.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { QuerySync } from "../../service/query-sync/index.ts"

const logger = getLogger("canvas-renderer")

const ORIGIN_SETTING = "canvasRendererOrigin"

const environment = {
  path: "client.env",
  input: transformer.stringify(undefined),
  type: "query"
} as const

/** Where the service in use wants documents to be drawn. Null where it leaves that to the app. */
export function readNamedRenderer(settings: SettingsStore): string | null {
  const origin = settings.getSetting(ORIGIN_SETTING)
  return typeof origin === "string" ? origin : null
}

/** Keeps what the service tells the pages: their policy is made before any of them can ask. */
export const followNamedRenderer = (settings: SettingsStore) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      const { watch } = yield* QuerySync
      // With a name, as windows have one: they ask the service, and this only listens.
      yield* watch(environment, "canvas-renderer").pipe(
        Stream.runForEach((value) =>
          Effect.sync(() => {
            if (value && "data" in value) keepOrigin(settings, value.data)
          })
        ),
        Effect.catchCause((cause) =>
          Effect.sync(() => logger.warn("The service's renderer is not followed", { cause }))
        ),
        Effect.forkScoped
      )
    })
  )

export function keepOrigin(settings: SettingsStore, told: string): void {
  const { WEB_CANVAS_URL: address } = transformer.parse<ClientEnv>(told)
  const url = address === undefined ? null : URL.parse(address)
  // It becomes part of the page's policy, where other signs would mean more.
  const isPlace = url?.protocol === "https:" && /^[\w.-]+$/.test(url.hostname)
  const origin = isPlace ? url.origin : null
  if (origin === readNamedRenderer(settings)) return
  if (origin === null) settings.deleteSetting(ORIGIN_SETTING)
  else settings.setSetting(ORIGIN_SETTING, origin)
}
