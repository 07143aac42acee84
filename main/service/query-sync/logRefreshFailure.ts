/*
 * Picks how loudly a failed refresh is logged by its cause: nothing for a mere interruption, debug
 * for a network failure, a warning with the whole cause for the rest.
 */
import { Cause, Effect } from "effect"
import type { SyncedKey } from "#shared/desktop/query-sync/rpc.ts"
import { isNetworkFailure, type ApiError } from "../account/index.ts"

/** Without a network nobody has to look into it. */
export function logRefreshFailure(
  { path }: Pick<SyncedKey, "path">,
  cause: Cause.Cause<ApiError>
): Effect.Effect<void> {
  // A cause that holds a real failure beside an interruption still goes on to be logged.
  if (Cause.hasInterruptsOnly(cause)) return Effect.void
  return isNetworkFailure(Cause.squash(cause))
    ? Effect.logDebug("desktop_query_sync_refresh_offline", { path })
    : Effect.logWarning("desktop_query_sync_refresh_failed", { path }, cause)
}
