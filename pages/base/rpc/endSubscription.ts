import type { SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { SubscriptionState } from "./SubscriptionState.ts"

/**
 * Ends what nobody listens to any more at once. All else goes on for a moment, in case the next view asks
 * for the same: too long for a search that the next letter has overtaken.
 */
export function endSubscription(store: SubscriptionStore<unknown>): void {
  if (store instanceof SubscriptionState) store.restNow()
}
