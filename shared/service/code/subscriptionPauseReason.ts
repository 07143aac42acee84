import type { Subscription } from "./sideWork.ts"

/** Why the agent can't follow a pull request any more, as far as pages have words for it. */
export const SUBSCRIPTION_PAUSE_REASONS = [
  "attempts_exhausted",
  "merge_conflict",
  "no_access",
  "session_unavailable",
  "unknown"
] as const
export type SubscriptionPauseReason = (typeof SUBSCRIPTION_PAUSE_REASONS)[number]

/** Whoever has switched it off still wants to know that it would not work. */
export const PAUSE_REASONS_SHOWN_WHILE_OFF: readonly SubscriptionPauseReason[] = ["no_access"]

export function subscriptionPauseReason({
  state,
  pauseReason,
  enabled
}: Pick<Subscription, "state" | "pauseReason" | "enabled">): SubscriptionPauseReason | undefined {
  if (state !== "paused") return undefined
  const reason = SUBSCRIPTION_PAUSE_REASONS.find((known) => known === pauseReason) ?? "unknown"
  return enabled || PAUSE_REASONS_SHOWN_WHILE_OFF.includes(reason) ? reason : undefined
}
