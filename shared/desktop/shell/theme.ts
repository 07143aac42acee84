import { defineLocalSyncedStore } from "../synced-store/index.ts"

const themeSources = ["light", "dark", "system"] as const
type ThemeSource = (typeof themeSources)[number]

/** The look that the user has chosen for all windows. "system" follows the desktop. */
export const themeSourceStore = defineLocalSyncedStore<ThemeSource, []>({
  key: "theme",
  scopeKey: () => "app",
  defaultValue: "system",
  isValue: (stored): stored is ThemeSource => themeSources.includes(stored as ThemeSource)
})
