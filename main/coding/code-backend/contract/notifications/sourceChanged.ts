import type { Notification } from "#shared/service/code/notifications.ts"

let count = 0

/** One of the two that answer has gone, or is there again: pages read anew what they know of it. */
export const sourceChanged = (source: "cloud" | "local", isReachable: boolean): Notification => ({
  type: "source_changed",
  id: `source:${count++}`,
  timestamp: Date.now(),
  data: { source, isReachable }
})
