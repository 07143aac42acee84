import { defineLocalSyncedStore } from "../desktop/synced-store/index.ts"
import { isLocale, type Locale } from "./locales.ts"

/** The language that the user has chosen for the app; null for that of the system. */
export const languageStore = defineLocalSyncedStore({
  key: "language",
  scopeKey: () => "app",
  defaultValue: null as Locale | null,
  isValue: (stored): stored is Locale | null =>
    stored === null || (typeof stored === "string" && isLocale(stored))
})
