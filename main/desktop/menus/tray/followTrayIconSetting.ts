import { Effect, Stream, SubscriptionRef } from "effect"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../../base/telemetry/index.ts"
import { isTrayIconEnabled, limitToMainView, MainWindow } from "../../shell/index.ts"

const logger = getLogger("tray")

/** Whether the user wants the icon, now and after each change. The main view asks and changes it. */
export const followTrayIconSetting = Effect.gen(function* () {
  const app = yield* DesktopApp
  const settings = yield* Settings
  const { window } = (yield* MainWindow).mainWindowState
  const isEnabled = yield* SubscriptionRef.make(isTrayIconEnabled(settings))
  const channels = limitToMainView(app, window)

  const set = (enabled: unknown): void => {
    if (typeof enabled !== "boolean") {
      logger.error("enabled must be a boolean")
      return
    }
    settings.setSetting("showTrayIconEnabled", enabled)
    Effect.runSync(SubscriptionRef.set(isEnabled, enabled))
    trackUnsafe(TrackingEventName.TRAY_ICON_TOGGLED, { is_enabled: enabled })
    logger.debug(`Show tray icon: ${enabled}`)
  }
  yield* Effect.acquireRelease(
    Effect.sync(() => [
      channels.handle(CoreChannels.GET_SHOW_TRAY_ICON, () => isTrayIconEnabled(settings)),
      channels.handle(CoreChannels.SET_SHOW_TRAY_ICON, (_event, enabled) => set(enabled))
    ]),
    (stops) => Effect.sync(() => stops.forEach((stop) => stop()))
  )
  return Stream.changes(SubscriptionRef.changes(isEnabled))
})
