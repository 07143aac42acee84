import type { BotSchedule } from "#shared/records/bots/BotState.ts"
import { cronLineOf } from "./cron.ts"
import { cronWords } from "./cronWords.ts"
import { zonePlace } from "./routineWords.ts"
import type { RoutinesCopy } from "./useRoutinesCopy.ts"

/** A rule that has no plain words stands as it is. Its clock is named where it isn't the user's own. */
export function scheduleText(
  { rule, timeZone }: Pick<BotSchedule, "rule" | "timeZone">,
  here: string | undefined,
  copy: RoutinesCopy
): string {
  const line = cronLineOf(rule.trim().split(/\s+/))
  const text = (line && cronWords(line, copy.rule)?.text) ?? rule
  return timeZone === here ? text : copy.detail.byClock(text, zonePlace(timeZone, copy.detail))
}
