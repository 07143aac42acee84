import { nextCronTime } from "#shared/service/code/nextCronTime.ts"
import type { LoopSchedule } from "#shared/service/code/sessions.ts"
import { refusal } from "../../errors/refusals.ts"

const SHOWN_TIMES = 5

/** The next times of a loop that begins now, in milliseconds since the epoch. */
export function previewLoopSchedule(
  { intervalSeconds, cron }: LoopSchedule,
  now: number
): readonly number[] {
  if (intervalSeconds !== null) {
    if (!(intervalSeconds >= 1)) {
      throw refusal("BAD_REQUEST", "A loop needs at least a second between two prompts")
    }
    return Array.from(
      { length: SHOWN_TIMES },
      (_, index) => now + (index + 1) * intervalSeconds * 1000
    )
  }
  const times: number[] = []
  while (times.length < SHOWN_TIMES) {
    const next = nextCronTime(cron ?? "", times.at(-1) ?? now)
    if (next === undefined) break
    times.push(next)
  }
  if (times.length === 0) throw refusal("BAD_REQUEST", `"${cron}" names no time`)
  return times
}
