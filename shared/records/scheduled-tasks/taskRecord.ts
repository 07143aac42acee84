import { z } from "zod"
import { dateTime } from "../../helpers/values/dateTime.ts"
import { productTypeSchema } from "../chat/ChatRecord.ts"
import { taskIdSchema } from "../tasks/taskId.ts"
import { taskScheduleSchema } from "../tasks/taskSchedule.ts"
import { connectorAutoApprovalSchema } from "./connectorAutoApproval.ts"
import { promptConfigSchema } from "./promptConfig.ts"

export const MAX_TASK_NAME_LENGTH = 200

/** "completed" for one that runs no more by itself. */
const taskStatuses = ["active", "paused", "completed"] as const

const executionStatuses = [
  /** Its time has come, and it has no chat yet. */
  "queued",
  "running",
  /** Goes on once somebody has answered in its chat. */
  "waiting",
  "succeeded",
  "failed",
  /** Somebody has ended it in its chat. */
  "canceled"
] as const

/** Why an execution waits or has failed. */
const executionReasonSchema = z.object({
  type: z.enum([
    "connector_not_allowed",
    "connector_not_connected",
    "connector_failed",
    "question",
    "answer_failed",
    "not_started"
  ]),
  connectorName: z.string().exactOptional()
})

export const executionSchema = z.object({
  id: z.string(),
  taskId: taskIdSchema,
  /** The chat that it made; null before, and when that is gone. */
  chatId: z.string().nullable(),
  productType: productTypeSchema,
  status: z.enum(executionStatuses),
  reason: executionReasonSchema.exactOptional(),
  executedAt: dateTime
})

export const taskSchema = z.object({
  id: taskIdSchema,
  name: z.string(),
  promptConfig: promptConfigSchema,
  schedule: taskScheduleSchema,
  connectorAutoApproval: connectorAutoApprovalSchema,
  status: z.enum(taskStatuses),
  /** Null while it runs no more by itself. */
  nextRunAt: dateTime.nullable(),
  lastExecution: executionSchema.nullable()
})

export type ScheduledTask = z.infer<typeof taskSchema>
export type TaskStatus = (typeof taskStatuses)[number]
export type TaskExecution = z.infer<typeof executionSchema>
export type ExecutionStatus = (typeof executionStatuses)[number]
export type ExecutionReason = z.infer<typeof executionReasonSchema>
