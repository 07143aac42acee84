import type { RestoreKey } from "#shared/desktop/query-sync/rpc.ts"
import { transformer } from "#shared/service/transformer.ts"
import { getDesktopAPI } from "../../base/desktop-api/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { installLink, installPersistence, queryClient } from "../query/index.ts"
import { makeFetchAnswers } from "./fetchAnswers.ts"
import { querySyncLink } from "./querySyncLink.ts"
import { syncQueryCache, type QueryCacheSync } from "./syncQueryCache.ts"

/** What the main window asks for whatever it shows first. */
const MAIN_WINDOW_RESTORE_KEYS: readonly RestoreKey[] = [
  ["user", "session"],
  ["settings", "get"],
  ["client", "env"],
  ["chatWork", "isMigrated"],
  ["chat", "enabledFeatures"]
].map((path) => ({ path, input: transformer.stringify(undefined) }))

/**
 * Lets the page share its copies of the service's data with all other windows, from now on. Null in a
 * plain browser, where the page asks the service itself.
 */
export function startQuerySync(): QueryCacheSync | null {
  if (!getDesktopAPI()) return null
  const answers = makeFetchAnswers()
  installLink(querySyncLink(ipc, answers))
  const sync = syncQueryCache(queryClient, ipc, answers, { restore: MAIN_WINDOW_RESTORE_KEYS })
  installPersistence({
    persist: sync.persistQuery,
    restore: sync.restoreQueries,
    restored: sync.restored
  })
  return sync
}
