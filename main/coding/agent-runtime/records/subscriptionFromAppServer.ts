import type { AppServerSubscription } from "#shared/desktop/agent-runtime/sideWork.ts"
import type { Subscription } from "#shared/service/code/sideWork.ts"

export const subscriptionFromAppServer = ({
  pauseReason,
  enabledBy,
  ...subscription
}: AppServerSubscription): Subscription => ({
  ...subscription,
  pauseReason: pauseReason ?? null,
  ...(enabledBy !== undefined && { enabledBy })
})

/** A session's subscriptions, after one of them has changed. */
export interface SubscriptionNews {
  readonly available: boolean
  readonly subscriptions: Subscription[]
  /** It was archived because its pull request went in. */
  readonly archivedAfterMerge?: boolean
}
