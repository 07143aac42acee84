import { TRPCError } from "@trpc/server"
import { nextCronTime } from "#shared/service/code/nextCronTime.ts"
import type { LoopSchedule } from "#shared/service/code/sessions.ts"

/** No prompt comes more often. */
const shortestSeconds = 60

/** When the prompt comes next. Refuses a schedule that never does. */
export function nextTimeOf({ intervalSeconds, cron }: LoopSchedule, now: number): number {
  if (intervalSeconds !== null) {
    if (intervalSeconds >= shortestSeconds) return now + intervalSeconds * 1000
    throw new TRPCError({ code: "BAD_REQUEST", message: "A loop waits a minute at least." })
  }
  const next = nextCronTime(cron ?? "", now)
  if (next !== undefined) return next
  throw new TRPCError({ code: "BAD_REQUEST", message: `"${cron}" names no time.` })
}
