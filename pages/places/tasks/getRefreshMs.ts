import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"

const busyMs = 2000
const longestMs = 60_000

type Task = Pick<ScheduledTask, "nextRunAt" | "lastExecution">

/** When to look again: soon while something runs, and when the next run begins. */
export function getRefreshMs(tasks: readonly Task[], now = Date.now()): number {
  const isBusy = tasks.some(({ lastExecution }) =>
    ["queued", "running"].includes(lastExecution?.status ?? "")
  )
  if (isBusy) return busyMs
  const next = tasks.reduce(
    (soonest, { nextRunAt }) => Math.min(soonest, nextRunAt?.getTime() ?? Infinity),
    now + longestMs
  )
  return Math.max(busyMs, next - now)
}
