import { getOpenLinksTargetReader } from "#shared/desktop/links/index.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { trackUnsafe } from "../../../base/telemetry/index.ts"

/** Records each change of where the user wants web links to open. Gives the function that ends it. */
export function trackOpenLinksTargetChanges({
  getLocalSyncedStore
}: LocalSyncedStoreRuntime): () => void {
  const { getTarget, subscribe } = getOpenLinksTargetReader(getLocalSyncedStore)
  let previous = getTarget()
  return subscribe(() => {
    const target = getTarget()
    if (target === previous) return
    trackUnsafe(TrackingEventName.OPEN_LINKS_TARGET_UPDATED, {
      open_links_target: target,
      previous_open_links_target: previous
    })
    previous = target
  })
}
