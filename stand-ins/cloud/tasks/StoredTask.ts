import type {
  ExecutionReason,
  ExecutionStatus
} from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { NewTask } from "#shared/service/scheduledTask.ts"

/** A task as the service keeps it. */
export interface StoredTask extends NewTask {
  readonly organizationId: string
  readonly workspaceId: string
  readonly isPaused: boolean
  /** What was due until then has run, or will not. */
  readonly checkedAt: number
}

export interface StoredExecution {
  /** Of the message that it sends, too: begun twice, it still is one chat. */
  readonly id: string
  readonly taskId: string
  readonly executedAt: Date
  readonly chatId: string | null
  /** Before it has a chat and once that is gone. In between, the chat tells. */
  readonly status: ExecutionStatus
  readonly reason?: ExecutionReason | undefined
  /** What a connector could not do, though the answer itself came to its end. */
  readonly trouble?: ExecutionReason
}
