/*
 * Holds the store of module settings and a hook that redraws a component when its module's
 * settings change.
 */
import { useCallback, useMemo, useSyncExternalStore } from "react"
import {
  decodeOskaModuleSettings,
  makeOskaModuleSettingsStore,
  type ModuleSettings,
  type OskaModule
} from "#shared/desktop/modules/index.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"

/** The settings of all modules, which their hosts and every window share. */
export const oskaModuleSettingsStore = makeOskaModuleSettingsStore(getLocalSyncedStore)

export function useStoredOskaModuleSettings<Module extends OskaModule>(
  module: Module
): ModuleSettings<Module> {
  const { id } = module
  // Kept stable per module, because React subscribes anew whenever this function changes.
  const subscribe = useCallback(
    (listener: () => void) => oskaModuleSettingsStore.subscribe(id, listener),
    [id]
  )
  const stored = useSyncExternalStore(subscribe, () => oskaModuleSettingsStore.get(id))
  // Decoding again only for new stored values keeps the same settings object between renders.
  return useMemo(() => decodeOskaModuleSettings(module, stored), [module, stored])
}
