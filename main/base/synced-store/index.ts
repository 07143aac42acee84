export { LocalSyncedStores } from "./LocalSyncedStores.ts"
export { setupLocalSyncedStoreIPC } from "./setupLocalSyncedStoreIPC.ts"
