import type { App } from "#desktop-shell"
import type { SettingsStore } from "../settings/SettingsStore.ts"

/** The user's choice; a tray icon is wanted until they say otherwise. */
export function isTrayIconEnabled(settings: SettingsStore): boolean {
  return settings.getSetting("showTrayIconEnabled") !== false
}

/** Whether a tray icon can bring a hidden window back. */
export async function canHideToTray(
  app: Pick<App, "findTrayHost">,
  settings: SettingsStore
): Promise<boolean> {
  return isTrayIconEnabled(settings) && (await app.findTrayHost()) === "present"
}
