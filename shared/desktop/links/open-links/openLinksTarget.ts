import { isRecord } from "../../../helpers/values/isRecord.ts"
import { defineLocalSyncedStore, type LocalSyncedStoreRuntime } from "../../synced-store/index.ts"

/** "local": addresses of this machine open in the app, all others in the user's browser. */
export const openLinksTargets = ["local", "app", "external"] as const
export type OpenLinksTarget = (typeof openLinksTargets)[number]

export const DEFAULT_OPEN_LINKS_TARGET: OpenLinksTarget = "external"

export interface BrowserOpenLinksSettings {
  readonly openLinksIn?: OpenLinksTarget
}

export const browserOpenLinksSettingsStore = defineLocalSyncedStore<BrowserOpenLinksSettings>({
  key: "browser-open-links",
  scopeKey: () => "app",
  defaultValue: {},
  isValue: (stored): stored is BrowserOpenLinksSettings =>
    isRecord(stored) &&
    (stored["openLinksIn"] === undefined ||
      openLinksTargets.some((target) => target === stored["openLinksIn"]))
})

/** Where the user wants web links to open; in pages and in the main process alike. */
export function getOpenLinksTargetReader(
  getLocalSyncedStore: LocalSyncedStoreRuntime["getLocalSyncedStore"]
) {
  const store = getLocalSyncedStore(browserOpenLinksSettingsStore)
  return {
    getTarget: (): OpenLinksTarget => targetOf(store.getItem()),
    /** For drawing: a page gets the default until it has heard from the main process. */
    getSnapshotTarget: (): OpenLinksTarget => targetOf(store.getSnapshot().value),
    subscribe: (listener: () => void): (() => void) => store.subscribe(listener)
  }
}

const targetOf = ({
  openLinksIn = DEFAULT_OPEN_LINKS_TARGET
}: BrowserOpenLinksSettings): OpenLinksTarget => openLinksIn
