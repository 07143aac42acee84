/*
 * Makes the tasks that a person has at the start, one for each first chat that names a scheduled
 * task and an organization. Each gets a weekly schedule and two past executions whose times are
 * worked out from that schedule, so that they fit the current time.
 */
import { PROMPT_CONFIG_VERSION } from "#shared/records/scheduled-tasks/promptConfig.ts"
import { firstChatsOf } from "../chats/first-chats/firstChats.ts"
import type { StoredExecution, StoredTask } from "./StoredTask.ts"
import { findLastRun } from "./taskTimes.ts"

interface FirstTask {
  readonly task: StoredTask
  /** The newest first. */
  readonly executions: readonly StoredExecution[]
}

/** Those whose chats are there from the beginning. The last run was fine, the one before was not. */
export function firstTasksOf(personId: string, now: number): FirstTask[] {
  return firstChatsOf(personId, now).flatMap((chat): FirstTask[] => {
    const { id: chatId, organizationId, workspaceId, createdFromScheduledTaskId: id } = chat
    if (id === null || organizationId === null) return []
    const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
    const schedule = { type: "recurring", cron: "30 7 * * 1", timeZone } as const
    const last = findLastRun(schedule, 0, now)!
    // The end of the span counts too, so it must lie one millisecond before the last run. From
    // Monday 07:30 this leads to the Monday before, not to the same one.
    const before = findLastRun(schedule, 0, last - 1)!
    const task: StoredTask = {
      id,
      organizationId,
      workspaceId,
      name: "Monday briefing",
      promptConfig: {
        version: PROMPT_CONFIG_VERSION,
        message: [{ type: "text", text: "What do I need to know this week?" }],
        libraries: [],
        projectId: null
      },
      schedule,
      connectorAutoApproval: { mode: "selected", connectorIds: [] },
      isPaused: false,
      checkedAt: now
    }
    // For the run with a chat this status holds only until TaskRuns.describe finds the chat and
    // reads its answer. The other has no chat and is shown as stored.
    const common = { taskId: id, status: "failed" } as const
    return [
      {
        task,
        executions: [
          { ...common, id: `${id} 2`, executedAt: new Date(last), chatId },
          {
            ...common,
            id: `${id} 1`,
            executedAt: new Date(before),
            chatId: null,
            reason: { type: "not_started" }
          }
        ]
      }
    ]
  })
}
