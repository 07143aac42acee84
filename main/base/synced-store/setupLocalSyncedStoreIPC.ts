import type { Channels, Frame } from "#desktop-shell"
import {
  localSyncedStoreChangeSchema,
  LocalSyncedStoreChannels
} from "#shared/desktop/synced-store/index.ts"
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
    channels.handle(LocalSyncedStoreChannels.CHANGE, ({ senderFrame }, command) =>
      stores.change(localSyncedStoreChangeSchema.parse(command), senderFrame)
    ),
    stores.follow((snapshot, writer) => {
      for (const mirror of mirrors) {
        if (mirror.isDestroyed()) mirrors.delete(mirror)
      }
      // The writer gets the same as its answer.
      const others = [...mirrors].filter((mirror) => mirror !== writer)
      channels.post(others, LocalSyncedStoreChannels.CHANGED, snapshot)
    })
  ]
  return () => {
    for (const stop of stops) stop()
    stores.flushPendingWrites()
  }
}
