import { setTimeout } from "node:timers/promises"
import type { App } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"

/** The user's choice; a tray icon is wanted until they say otherwise. */
export function isTrayIconEnabled(settings: SettingsStore): boolean {
  return settings.getSetting("showTrayIconEnabled") !== false
}

/** At login the desktop's panel may come up after the app. */
const panelStartMs = 6000
const lookAgainMs = 300

/** Whether a tray icon can bring a window back that is hidden from the start. */
export async function canHideToTray(
  app: Pick<App, "findTrayHost" | "once">,
  settings: SettingsStore
): Promise<boolean> {
  if (!isTrayIconEnabled(settings)) return false
  let isWindowAskedFor = false
  app.once("second-instance", () => {
    isWindowAskedFor = true
  })
  for (let waitedMs = 0; waitedMs <= panelStartMs; waitedMs += lookAgainMs) {
    const host = await app.findTrayHost()
    if (host !== "none") return host === "present"
    if (isWindowAskedFor) return false
    await setTimeout(lookAgainMs)
  }
  return false
}
