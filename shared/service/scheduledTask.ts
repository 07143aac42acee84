/*
 * Serves the calls about scheduled tasks and their executions: an input is parsed and given to a
 * handler, and the handler's result is parsed again by the output schema, if there is one.
 * Handlers therefore receive parsed values and return what the output schemas take in. A task can
 * be started out of turn with trigger, whose executionId is then used to ask for that execution's
 * status. Executions are listed in pages, with a time as the cursor.
 */
import { z } from "zod"
import { dateTime } from "../records/chat/schemas.ts"
import { connectorAutoApprovalSchema } from "../records/scheduled-tasks/connectorAutoApproval.ts"
import { promptConfigSchema } from "../records/scheduled-tasks/promptConfig.ts"
import {
  executionSchema,
  MAX_TASK_NAME_LENGTH,
  taskSchema
} from "../records/scheduled-tasks/taskRecord.ts"
import { taskIdSchema } from "../records/tasks/taskId.ts"
import { taskScheduleSchema } from "../records/tasks/taskSchedule.ts"
import { procedure, router } from "./procedures.ts"

const executionsPage = z.object({
  items: z.array(executionSchema),
  /** Absent on the last page. */
  nextCursor: dateTime.optional()
})

/**
 * Both creating and updating use these checks. Trimming comes before the length checks, so a name
 * of three spaces is refused as empty, and "  News " reaches the handler as "News".
 */
const taskContent = {
  name: z.string().trim().min(1).max(MAX_TASK_NAME_LENGTH),
  promptConfig: promptConfigSchema,
  schedule: taskScheduleSchema,
  connectorAutoApproval: connectorAutoApprovalSchema
}

/**
 * The id is of the page's making: whoever got no answer sends the task again, maybe changed, and still has
 * one task.
 */
const newTaskSchema = z.object({ id: taskIdSchema, ...taskContent })

/** What is left out stays. */
const taskUpdateSchema = z.object({
  id: taskIdSchema,
  name: taskContent.name.exactOptional(),
  promptConfig: taskContent.promptConfig.exactOptional(),
  schedule: taskContent.schedule.exactOptional(),
  connectorAutoApproval: taskContent.connectorAutoApproval.exactOptional(),
  isPaused: z.boolean().exactOptional()
})

const ofTask = z.object({ id: taskIdSchema })
/**
 * The answer of trigger and the input of getTriggeredExecutionStatus, so the id goes back just as
 * it came.
 */
const ofExecution = z.object({ executionId: z.string() })

const triggeredExecutionSchema = z.object({
  /** "available" once it has its chat. */
  status: z.enum(["pending", "available", "failed"])
})

export type NewTask = z.infer<typeof newTaskSchema>
/**
 * A missing key means no change, so a handler must tell it from a false value: isPaused false is a
 * change, not an absence.
 */
export type TaskUpdate = z.infer<typeof taskUpdateSchema>
/**
 * The input side of the schema, because the handler's page has yet to pass through it on the way
 * out.
 */
export type ExecutionsPage = z.input<typeof executionsPage>
type TaskAnswer = z.input<typeof taskSchema>

export interface ScheduledTaskHandlers {
  readonly list: () => TaskAnswer[]
  readonly get: (id: string) => TaskAnswer
  readonly create: (task: NewTask) => TaskAnswer
  readonly update: (change: TaskUpdate) => TaskAnswer
  readonly delete: (id: string) => void
  readonly trigger: (id: string) => z.infer<typeof ofExecution>
  readonly triggeredExecutionStatus: (
    executionId: string
  ) => z.infer<typeof triggeredExecutionSchema>
  /**
   * Both undefined and null can arrive when there is no cursor, and have to mean the first page. A
   * cursor arrives as a Date, already parsed.
   */
  readonly listExecutions: (taskId: string, before?: Date | null) => ExecutionsPage
  readonly listLatestExecutions: (before?: Date | null) => ExecutionsPage
}

export const scheduledTaskRouter = (handlers: ScheduledTaskHandlers) =>
  router({
    /** Of the open workspace, the newest first. */
    list: procedure.output(z.array(taskSchema)).query(() => handlers.list()),
    get: procedure
      .input(ofTask)
      .output(taskSchema)
      .query(({ input }) => handlers.get(input.id)),
    /** Refuses a schedule that never comes. */
    create: procedure
      .input(newTaskSchema)
      .output(taskSchema)
      .mutation(({ input }) => handlers.create(input)),
    update: procedure
      .input(taskUpdateSchema)
      .output(taskSchema)
      .mutation(({ input }) => handlers.update(input)),
    /** The chats of its executions stay. */
    delete: procedure.input(ofTask).mutation(({ input }) => handlers.delete(input.id)),
    /** Runs it now, whatever its schedule says. */
    trigger: procedure
      .input(ofTask)
      .output(ofExecution)
      .mutation(({ input }) => handlers.trigger(input.id)),
    getTriggeredExecutionStatus: procedure
      .input(ofExecution)
      .output(triggeredExecutionSchema)
      .query(({ input }) => handlers.triggeredExecutionStatus(input.executionId)),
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
