import type { PendingAsksState } from "#shared/desktop/notifications/rpc.ts"
import type { DockBadgeMode } from "#shared/desktop/notifications/settings.ts"

/** The number on the app's icon, and what it counts. */
export interface DockBadge {
  readonly count: number
  readonly source: "none" | "asks" | "asks_loading" | "unread"
}

/** `pendingAsks` is null until a page has told of them. */
export function computeBadge(
  unreadCount: number,
  pendingAsks: PendingAsksState | null,
  mode: DockBadgeMode
): DockBadge {
  if (mode === "none") return { count: 0, source: "none" }
  const unread: DockBadge = { count: unreadCount, source: "unread" }
  if (mode === "unread") return unread
  if (pendingAsks && !pendingAsks.active) return unread
  const count = pendingAsks?.count ?? null
  return count === null ? { count: 0, source: "asks_loading" } : { count, source: "asks" }
}
