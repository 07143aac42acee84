import { isRecord } from "../../../helpers/values/isRecord.ts"
import { defineLocalSyncedStore } from "../../synced-store/index.ts"

/**
 * Whether the links of a website open in its program or in the browser, by the program's id. Who is
 * not in it has not been asked yet.
 */
export const webLinkAppsStore = defineLocalSyncedStore<Readonly<Record<string, boolean>>>({
  key: "web-link-apps",
  scopeKey: () => "app",
  defaultValue: {},
  isValue: (stored): stored is Readonly<Record<string, boolean>> =>
    isRecord(stored) && Object.values(stored).every((isOpened) => typeof isOpened === "boolean")
})
