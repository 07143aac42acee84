import type { AccessStatus, App } from "#desktop-shell"
import { getLogger } from "../../base/telemetry/index.ts"

const logger = getLogger("permissions")

/** Whether the system lets the app notify. On a Mac the user may change that while the app runs. */
export function followNotificationStatus(
  app: Pick<App, "notifications" | "on" | "off">,
  platform: NodeJS.Platform
) {
  let latest: AccessStatus = "not-determined"

  async function refreshNotificationStatus(): Promise<AccessStatus> {
    try {
      latest = await app.notifications.authorization()
    } catch (error) {
      logger.error("Failed to read notification settings", { error })
    }
    return latest
  }

  /** Gives the function that ends the watching. */
  function startNotificationStatusWatcher(): () => void {
    if (platform !== "darwin") return () => {}
    void refreshNotificationStatus()
    app.on("browser-window-focus", refreshNotificationStatus)
    return () => void app.off("browser-window-focus", refreshNotificationStatus)
  }

  return {
    notificationStatus: (): AccessStatus => latest,
    refreshNotificationStatus,
    startNotificationStatusWatcher
  }
}
