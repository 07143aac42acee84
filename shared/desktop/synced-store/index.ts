export { LocalSyncedStoreChannels } from "./channels.ts"
export { createLocalSyncedStoreMirror } from "./createLocalSyncedStoreMirror.ts"
export {
  createLocalSyncedStoreRuntime,
  type LocalSyncedStoreRuntime
} from "./createLocalSyncedStoreRuntime.ts"
export {
  defineLocalSyncedStore,
  type LocalSyncedStoreDefinition
} from "./defineLocalSyncedStore.ts"
export type { LocalSyncedStoreBackend } from "./LocalSyncedStoreBackend.ts"
export type { LocalSyncedStore, LocalSyncedStoreSnapshot } from "./makeLocalSyncedStore.ts"
export {
  applyChanges,
  localSyncedStoreChangeSchema,
  localSyncedStoreWireSnapshotSchema,
  localSyncedStoreWireSnapshotsSchema,
  type LocalSyncedStoreChange,
  type LocalSyncedStoreWireSnapshot,
  type ScopeValues
} from "./wire.ts"
