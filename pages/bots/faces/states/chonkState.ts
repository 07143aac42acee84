import type { ListedKivet } from "#shared/records/bots/BotState.ts"

/** What a face tells. Only the shown one is ever "done". */
export type ChonkState =
  | "needs"
  | "blocked"
  | "working"
  | "asleep"
  | "idle"
  | "draft"
  | "unavailable"
  | "done"

const MINUTE_MS = 60_000
/** A bot that nothing has woken for so long sleeps. */
export const ASLEEP_AFTER_MS = 30 * MINUTE_MS

/** Of a bot that runs. Its asks matter more than what it does meanwhile. */
export function activeChonkState(
  { waiting, activity, lastActiveAt }: Pick<ListedKivet, "waiting" | "activity" | "lastActiveAt">,
  now: number
): ChonkState {
  if (waiting > 0) return "needs"
  if (activity === "blocked" || activity === "working") return activity
  return lastActiveAt !== null && now - lastActiveAt >= ASLEEP_AFTER_MS ? "asleep" : "idle"
}
