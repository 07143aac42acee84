import type { ScheduledTask, ScheduledTaskHandlers } from "#shared/service/scheduledTask.ts"
import type { Chats } from "../chat/Chats.ts"
import { findOne } from "./findOne.ts"

const pageSize = 20

const firstTask = {
  title: "Cold room report",
  prompt: "Read the log of the cold room and say what stands out.",
  isEnabled: true,
  schedule: { type: "recurring", cron: "30 7 * * 1-5" }
} as const

export const scheduledTask = (chats: Chats): ScheduledTaskHandlers => {
  const page = (before?: Date | null, taskId?: string) => {
    const executions = chats
      .madeByTasks()
      .filter((execution) => taskId === undefined || execution.taskId === taskId)
      .filter(({ executedAt }) => !before || executedAt < before)
    const items = executions.slice(0, pageSize)
    const last = items.at(-1)
    return last && items.length < executions.length
      ? { items, nextCursor: last.executedAt }
      : { items }
  }
  const tasks = (): readonly ScheduledTask[] =>
    Array.from(new Set(chats.madeByTasks().map(({ taskId }) => taskId)), (id) => ({
      id,
      ...firstTask
    }))
  return {
    get: (id) => findOne(tasks(), (task) => task.id === id),
    listExecutions: (taskId, before) => page(before, taskId),
    listLatestExecutions: (before) => page(before)
  }
}
