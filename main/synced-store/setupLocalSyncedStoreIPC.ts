import type { Channels, Frame } from "#desktop-shell"
import {
  localSyncedStoreChangeSchema,
  LocalSyncedStoreChannels
} from "#shared/synced-store/index.ts"
import type { LocalSyncedStores } from "./LocalSyncedStores.ts"

/** Lets pages mirror the values. Gives the function that ends it and writes what is left to write. */
export function setupLocalSyncedStoreIPC(
  channels: Channels,
  stores: LocalSyncedStores
): () => void {
  const mirrors = new Set<Frame>()
  const stops = [
    channels.handle(LocalSyncedStoreChannels.CONNECT, ({ senderFrame }) => {
      if (senderFrame) mirrors.add(senderFrame)
      return stores.snapshots()
    }),
    channels.handle(LocalSyncedStoreChannels.CHANGE, (_event, command) =>
      stores.change(localSyncedStoreChangeSchema.parse(command))
    ),
    stores.follow((snapshot) => {
      for (const mirror of mirrors) {
        if (mirror.isDestroyed()) mirrors.delete(mirror)
        else mirror.post(LocalSyncedStoreChannels.CHANGED, snapshot)
      }
    })
  ]
  return () => {
    for (const stop of stops) stop()
    stores.flushPendingWrites()
  }
}
