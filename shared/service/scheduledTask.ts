import { z } from "zod"
import { dateTime } from "../records/chat/schemas.ts"
import { taskIdSchema } from "../records/tasks/taskId.ts"
import { taskScheduleSchema } from "../records/tasks/taskSchedule.ts"
import { procedure, router } from "./procedures.ts"

const executionSchema = z.object({
  taskId: z.string(),
  /** The chat that it made. */
  chatId: z.string(),
  executedAt: dateTime
})

const taskSchema = z.object({
  id: taskIdSchema,
  title: z.string(),
  /** What it asks the assistant each time. */
  prompt: z.string(),
  isEnabled: z.boolean(),
  schedule: taskScheduleSchema
})

const executionsPage = z.object({
  items: z.array(executionSchema),
  /** Absent on the last page. */
  nextCursor: dateTime.optional()
})

export type ScheduledTask = z.infer<typeof taskSchema>

export interface ScheduledTaskHandlers {
  readonly get: (id: string) => ScheduledTask
  readonly listExecutions: (taskId: string, before?: Date | null) => z.input<typeof executionsPage>
  readonly listLatestExecutions: (before?: Date | null) => z.input<typeof executionsPage>
}

export const scheduledTaskRouter = (handlers: ScheduledTaskHandlers) =>
  router({
    get: procedure
      .input(z.object({ id: taskIdSchema }))
      .output(taskSchema)
      .query(({ input }) => handlers.get(input.id)),
    /** What one task has done, newest first. */
    listExecutions: procedure
      .input(z.object({ taskId: taskIdSchema, cursor: dateTime.nullish() }))
      .output(executionsPage)
      .query(({ input }) => handlers.listExecutions(input.taskId, input.cursor)),
    listLatestExecutions: procedure
      .input(z.object({ cursor: dateTime.nullish() }))
      .output(executionsPage)
      .query(({ input }) => handlers.listLatestExecutions(input.cursor))
  })
