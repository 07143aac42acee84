import { useCallback, useSyncExternalStore } from "react"
import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"

/**
 * What is known of a subscription, which is followed only while the view can be seen. A hidden one keeps what
 * it has last known.
 */
export function useSnapshotWhile<Value>(
  store: SubscriptionStore<Value>,
  isSeen: boolean
): SubscriptionSnapshot<Value> {
  const subscribe = useCallback(
    (listener: () => void) => (isSeen ? store.subscribe(listener) : () => {}),
    [store, isSeen]
  )
  return useSyncExternalStore(subscribe, store.getSnapshot)
}
