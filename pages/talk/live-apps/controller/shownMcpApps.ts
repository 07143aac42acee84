/*
 * Reads and writes the record of shown apps in the local synced store, keyed by conversation.
 * Writing first drops undefined keys and cuts the record to its limit, and removes the item when
 * nothing is left.
 */
import {
  shownMcpAppsStore,
  type ShownMcpApps
} from "#shared/desktop/synced-store/shownMcpAppsStore.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"

const MAX_SHOWN_APPS = 50

const { getItem, setItem, removeItem } = getLocalSyncedStore(shownMcpAppsStore)

export const readStoredShownMcpApps = (): ShownMcpApps => getItem()

/** Keeps the conversations that were written last. */
export function writeStoredShownMcpApps(shown: Readonly<Record<string, string | undefined>>): void {
  const kept = toStoredShownMcpApps(shown)
  if (Object.keys(kept).length > 0) setItem(kept)
  else removeItem()
}

export function toStoredShownMcpApps(
  shown: Readonly<Record<string, string | undefined>>
): ShownMcpApps {
  const entries = Object.entries(shown).flatMap(([context, key]) =>
    key === undefined ? [] : [[context, key] as const]
  )
  // Entries stand in insertion order, so the end holds the newest: of 51, the first one goes.
  return Object.fromEntries(entries.slice(-MAX_SHOWN_APPS))
}
