/*
 * Builds the page's storage on a mirror: changes go to the main process as commands, and snapshots
 * come back both as their answers and as announced changes. Whatever comes in is parsed by a
 * schema before the mirror takes it.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import {
  createLocalSyncedStoreMirror,
  createLocalSyncedStoreRuntime,
  LocalSyncedStoreChannels,
  localSyncedStoreWireSnapshotSchema,
  localSyncedStoreWireSnapshotsSchema
} from "#shared/desktop/synced-store/index.ts"

/** The page's mirror of the values that the main process keeps for all windows. */
export function createPreloadLocalSyncedStore(): Pick<
  DesktopAPI,
  "storage" | "ready" | "getLocalSyncedStore"
> {
  const { storage, connect, receive } = createLocalSyncedStoreMirror(
    async (command) =>
      localSyncedStoreWireSnapshotSchema.parse(
        await desktopShell.invoke(LocalSyncedStoreChannels.CHANGE, command)
      ),
    (error) => console.error("Local synced store change failed", error)
  )
  // Set up before the connection is asked for, so that a change announced while the answer is
  // under way is heard.
  desktopShell.on(LocalSyncedStoreChannels.CHANGED, ({ data }) =>
    receive(localSyncedStoreWireSnapshotSchema.parse(data))
  )
  const connectToMain = async (): Promise<void> => {
    try {
      const answer = await desktopShell.invoke(LocalSyncedStoreChannels.CONNECT)
      connect(localSyncedStoreWireSnapshotsSchema.parse(answer))
    } catch (error) {
      console.error("Local synced store connection failed", error)
      // An empty start lets ready resolve after a failure too, so that the page does not wait for
      // good.
      connect([])
    }
  }
  return {
    storage,
    ready: connectToMain(),
    getLocalSyncedStore: createLocalSyncedStoreRuntime(() => storage).getLocalSyncedStore
  }
}
