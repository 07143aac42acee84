/*
 * Lists, changes and runs scheduled tasks, and pages through their executions. The store keeps
 * tasks and executions, while `runs` starts a task and describes an execution. Status and next run
 * are not stored: `describe` works them out from the schedule and the present time at each
 * request.
 */
import { TRPCError } from "@trpc/server"
import type { TaskSchedule } from "#shared/records/tasks/taskSchedule.ts"
import type { ScheduledTaskHandlers } from "#shared/service/scheduledTask.ts"
import { findOne } from "../base/findOne.ts"
import type { StoredExecution, StoredTask } from "../tasks/StoredTask.ts"
import type { TaskRuns } from "../tasks/TaskRuns.ts"
import type { TaskStore } from "../tasks/TaskStore.ts"
import { findNextRun } from "../tasks/taskTimes.ts"

const pageSize = 20

export function scheduledTask(
  store: TaskStore,
  runs: TaskRuns,
  now: () => number
): ScheduledTaskHandlers {
  const describe = ({ schedule, isPaused, ...task }: StoredTask) => {
    const nextRunAt = isPaused ? null : findNextRun(schedule, now())
    // Takes the first execution as the last one run, so the store has to give the newest first.
    const [last] = store.executionsOf(task.id)
    return {
      ...task,
      schedule,
      status: isPaused ? "paused" : nextRunAt === null ? "completed" : "active",
      nextRunAt: nextRunAt === null ? null : new Date(nextRunAt),
      lastExecution: last ? runs.describe(last) : null
    } as const
  }
  const expectFuture = (schedule: TaskSchedule): void => {
    if (findNextRun(schedule, now()) !== null) return
    throw new TRPCError({ code: "BAD_REQUEST", message: "This schedule never comes." })
  }
  // Expects the newest first. Of 25 executions where the 19th to 22nd share one moment, the 20th
  // sets the limit and 22 are shown. The cursor is that moment, and since the next page takes only
  // earlier ones, it begins with the 23rd: none is lost or shown twice.
  const toPage = (executions: readonly StoredExecution[], before?: Date | null) => {
    const rest = executions.filter(({ executedAt }) => !before || executedAt < before)
    // Several tasks can be due at once, and the next page begins before that moment.
    const last = rest[pageSize - 1]
    const shown = last ? rest.filter(({ executedAt }) => executedAt >= last.executedAt) : rest
    const items = shown.map((execution) => runs.describe(execution))
    return last && items.length < rest.length ? { items, nextCursor: last.executedAt } : { items }
  }
  const allExecutions = () => store.here().flatMap(({ id }) => store.executionsOf(id))
  return {
    list: () => store.here().map(describe),
    get: (id) => describe(store.find(id)),
    create(task) {
      // Checked before the task is added, so a refused one leaves nothing behind.
      expectFuture(task.schedule)
      store.add(task)
      return describe(store.find(task.id))
    },
    update({ id, ...change }) {
      store.find(id)
      if (change.schedule) expectFuture(change.schedule)
      // What was missed under the old rule, or in a pause, is not made up for.
      const isNewRule = change.schedule !== undefined || change.isPaused !== undefined
      // Compared with `undefined` above, so ending a pause also moves `checkedAt` to now. A change
      // of other fields alone leaves it as it was.
      store.change(id, { ...change, ...(isNewRule && { checkedAt: now() }) })
      return describe(store.find(id))
    },
    delete: (id) => store.remove(store.find(id).id),
    trigger: (id) => ({ executionId: runs.run(store.find(id)) }),
    triggeredExecutionStatus(executionId) {
      const { chatId, status } = findOne(allExecutions(), ({ id }) => id === executionId)
      // The chat decides first: once there is one, the status no longer matters.
      if (chatId !== null) return { status: "available" }
      return { status: status === "queued" ? "pending" : "failed" }
    },
    listExecutions: (taskId, before) => toPage(store.executionsOf(store.find(taskId).id), before),
    listLatestExecutions: (before) =>
      toPage(
        allExecutions().toSorted((a, b) => b.executedAt.getTime() - a.executedAt.getTime()),
        before
      )
  }
}
