/*
 * Names the four kinds of storage, gives each a colour and reads their sizes from the totals of a
 * snapshot.
 */
import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"

export const STORAGE_CATEGORY = {
  activeSessions: "active_sessions",
  archivedSessions: "archived_sessions",
  leftoverWorktrees: "leftover_worktrees",
  otherOskaData: "other_oska_data"
} as const
/**
 * Derived from the values above, so a new kind does not compile until it also has a colour.
 */
export type StorageCategory = (typeof STORAGE_CATEGORY)[keyof typeof STORAGE_CATEGORY]

/** The colour that stands for it, as a class. */
export const CATEGORY_SWATCH: Readonly<Record<StorageCategory, string>> = {
  active_sessions: "bg-chart-1",
  archived_sessions: "bg-chart-2",
  leftover_worktrees: "bg-chart-3",
  other_oska_data: "bg-chart-4"
}

export interface CategorySize {
  readonly category: StorageCategory
  readonly bytes: number
}

/**
 * The order is fixed and a kind of 0 bytes is kept, so the bar and its legend do not change places
 * between snapshots.
 */
export function summarizeCategories({ totals }: StorageSnapshot): readonly CategorySize[] {
  return [
    { category: STORAGE_CATEGORY.activeSessions, bytes: totals.activeSessionsBytes },
    { category: STORAGE_CATEGORY.archivedSessions, bytes: totals.archivedSessionsBytes },
    { category: STORAGE_CATEGORY.leftoverWorktrees, bytes: totals.leftoverWorktreesBytes },
    { category: STORAGE_CATEGORY.otherOskaData, bytes: totals.otherOskaDataBytes }
  ]
}
