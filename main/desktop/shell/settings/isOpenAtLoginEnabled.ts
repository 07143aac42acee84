import type { SettingsStore } from "../../../base/settings/index.ts"

/** The user's choice, whatever the system makes of it. */
export function isOpenAtLoginEnabled(settings: SettingsStore): boolean {
  return settings.getSetting("openAtLogin") === true
}
