import {
  createLocalSyncedStoreMirror,
  createLocalSyncedStoreRuntime,
  type LocalSyncedStoreBackend
} from "#shared/desktop/synced-store/index.ts"
import { getDesktopAPI } from "./getDesktopAPI.ts"

/** The handle of a small value that all windows share. */
export const { getLocalSyncedStore } = createLocalSyncedStoreRuntime(
  () => getDesktopAPI()?.storage ?? makePageStorage()
)

/** In a plain browser nobody answers, so that changes last as long as the page. */
function makePageStorage(): LocalSyncedStoreBackend {
  const { storage, connect } = createLocalSyncedStoreMirror(
    () => new Promise(() => {}),
    () => {}
  )
  connect([])
  return storage
}
