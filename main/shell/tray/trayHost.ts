import type { TrayHost } from "#desktop-shell"
import type { SettingsStore } from "../settings/SettingsStore.ts"

/** Oska has no tray icon, so to the user it is as if no desktop could show one. */
export async function findTrayHost(): Promise<TrayHost> {
  return "none"
}

/** The user's choice; a tray icon is wanted until they say otherwise. */
export function isTrayIconEnabled(settings: SettingsStore): boolean {
  return settings.getSetting("showTrayIconEnabled") !== false
}

/** Whether a tray icon can bring a hidden window back. */
export async function canHideToTray(settings: SettingsStore): Promise<boolean> {
  return isTrayIconEnabled(settings) && (await findTrayHost()) === "present"
}
