/** Named channels between the mirror of a page and the main process, which owns the values. */
export const LocalSyncedStoreChannels = {
  /** Request: what every store holds. From then on the page hears of changes. */
  CONNECT: "synced-store:connect",
  /** Request: one change; answered with what the store holds after it. */
  CHANGE: "synced-store:change",
  /** Event: what a store holds now. */
  CHANGED: "synced-store:changed"
} as const
