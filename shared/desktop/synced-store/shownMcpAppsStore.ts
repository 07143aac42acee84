import { defineLocalSyncedStore } from "./index.ts"

/** By conversation, the app that was open beside it. The latest one is the last. */
export type ShownMcpApps = Readonly<Record<string, string>>

export const shownMcpAppsStore = defineLocalSyncedStore<ShownMcpApps, []>({
  key: "shown-mcp-apps",
  scopeKey: () => "app",
  defaultValue: {},
  isValue: (stored): stored is ShownMcpApps =>
    typeof stored === "object" &&
    stored !== null &&
    Object.values(stored).every((key) => typeof key === "string")
})
