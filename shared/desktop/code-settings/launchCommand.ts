import { defineLocalSyncedStore } from "../synced-store/index.ts"

/** The program that runs agents on this machine, with its arguments. Empty for the app's own. */
export const oskaAppServerLaunchCommandStore = defineLocalSyncedStore({
  key: "app-server-launch-command",
  scopeKey: () => "app",
  defaultValue: "",
  isValue: (stored): stored is string => typeof stored === "string"
})
