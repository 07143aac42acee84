import { defineLocalSyncedStore, type LocalSyncedStoreRuntime } from "../synced-store/index.ts"

/** Settings as they are stored: by field, in the JSON form of the module's schema. */
export type StoredModuleSettings = Readonly<Record<string, unknown>>

const definitions = new Map<string, ReturnType<typeof defineModuleSettings>>()

/** One store for each module. */
export function moduleSettingsDefinition(moduleId: string) {
  const definition = definitions.get(moduleId) ?? defineModuleSettings(moduleId)
  definitions.set(moduleId, definition)
  return definition
}

function defineModuleSettings(moduleId: string) {
  return defineLocalSyncedStore<StoredModuleSettings>({
    key: `module-settings:${moduleId}`,
    scopeKey: () => "app",
    defaultValue: {},
    isValue: (stored): stored is StoredModuleSettings =>
      typeof stored === "object" && stored !== null && !Array.isArray(stored)
  })
}

export type OskaModuleSettingsStore = ReturnType<typeof makeOskaModuleSettingsStore>

/** The settings of all modules, the same in every window and in the main process. */
export function makeOskaModuleSettingsStore(
  getLocalSyncedStore: LocalSyncedStoreRuntime["getLocalSyncedStore"]
) {
  const storeOf = (moduleId: string) => getLocalSyncedStore(moduleSettingsDefinition(moduleId))
  return {
    get: (moduleId: string): StoredModuleSettings => storeOf(moduleId).getSnapshot().value,
    set: (moduleId: string, value: StoredModuleSettings): void => storeOf(moduleId).setItem(value),
    subscribe: (moduleId: string, listener: () => void): (() => void) =>
      storeOf(moduleId).subscribe(listener)
  }
}
