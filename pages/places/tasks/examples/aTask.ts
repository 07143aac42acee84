/*
 * Makes an example task and an example run, tied together by one id. What a test passes is spread
 * last and replaces whole fields: a changed promptConfig must bring its message and libraries
 * along.
 */
import type { ScheduledTask, TaskExecution } from "#shared/records/scheduled-tasks/taskRecord.ts"

export const taskId = "5c3e9d70-0000-4000-8000-000000000001"

export const anExecution = (change: Partial<TaskExecution> = {}): TaskExecution => ({
  id: "run",
  taskId,
  chatId: "briefing",
  productType: "work",
  status: "succeeded",
  executedAt: new Date("2026-05-04T07:30:00Z"),
  ...change
})

/**
 * Its schedule and dates agree: the next run is a Monday at 7:30 UTC, one week after that of
 * anExecution.
 */
export const aTask = (change: Partial<ScheduledTask> = {}): ScheduledTask => ({
  id: taskId,
  name: "Monday briefing",
  promptConfig: {
    version: 1,
    message: [{ type: "text", text: "What do I need to know this week?" }],
    libraries: [],
    projectId: null
  },
  schedule: { type: "recurring", cron: "30 7 * * 1" },
  connectorAutoApproval: { mode: "selected", connectorIds: [] },
  status: "active",
  nextRunAt: new Date("2026-05-11T07:30:00Z"),
  lastExecution: null,
  ...change
})
