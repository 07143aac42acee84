import { Effect, SubscriptionRef, type Scope, type Stream } from "effect"
import { matchSurfaceHref } from "#shared/desktop/navigation/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { listen } from "../../../base/app/index.ts"
import { Settings, type SettingsStore } from "../../../base/settings/index.ts"
import { MainWindow } from "../../../desktop/shell/index.ts"

const KEY = "hasOpenedCode"

/**
 * Whether this user codes at all, now and from then on. Nobody else's app holds a stream to the cloud open
 * for it. The first page of the code surface tells, or a place that an earlier run has remembered.
 */
export const startCodeNotificationStreamDemand: Effect.Effect<
  Stream.Stream<boolean>,
  never,
  MainWindow | Scope.Scope | Settings
> = Effect.gen(function* () {
  const settings = yield* Settings
  const { page } = (yield* MainWindow).mainWindowState.window
  const hasOpened = yield* SubscriptionRef.make(hasOpenedCode(settings))
  const markCodeOpened = (): void => {
    settings.setSetting(KEY, true)
    Effect.runSync(SubscriptionRef.set(hasOpened, true))
  }
  if (SubscriptionRef.getUnsafe(hasOpened)) markCodeOpened()
  const hear = (url: string): void => {
    if (!SubscriptionRef.getUnsafe(hasOpened) && isCodeRoute(url)) markCodeOpened()
  }
  yield* listen(page, "did-navigate", hear)
  yield* listen(page, "did-navigate-in-page", hear)
  return SubscriptionRef.changes(hasOpened)
})

export function hasOpenedCode(settings: Pick<SettingsStore, "getSetting">): boolean {
  if (settings.getSetting(KEY) === true) return true
  const routes = settings.getSetting("mainViewRoutes")
  const remembered = isRecord(routes) ? Object.values(routes) : []
  return [...remembered, settings.getSetting("lastMainViewURL")].some(isCodeRoute)
}

function isCodeRoute(route: unknown): boolean {
  const url = typeof route === "string" ? URL.parse(route) : null
  return url !== null && matchSurfaceHref(url.pathname) === "code"
}
