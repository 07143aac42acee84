/*
 * Describes what an agent did as a union told apart by `type`, the field on which
 * activityPartToHarnessStep switches to build the step that is drawn. ActivityBase gives the parts
 * their id, times and advisories. Commands and tool calls carry flags from which a state is worked
 * out later, while launches and subagent tasks bring a HarnessStepState that needs little
 * adjusting. Optional fields admit an explicit undefined, so a producer may hand on a value it
 * does not have.
 */
import type { HarnessStepState, StepConnector, StepPlugin } from "../HarnessStep.ts"
import type { ResultTruncation } from "../tool-steps/toolResults.ts"
import type { FileOperation } from "./toFileOperationDisplay.ts"

/** What an agent did, as its messages tell of it. Several updates may share an id. */
export type ActivityPart =
  | CommandActivity
  | FileActivity
  | GenericToolActivity
  | CompactionActivity
  | SubagentTaskActivity
  | SubagentSpawnActivity
  | ProcessStartActivity
  | ReasoningActivity
  | HookActivity

export interface ActivityTiming {
  /** Milliseconds since the epoch. */
  readonly startTime?: number | undefined
  /**
   * Absent as long as no end is known. For reasoning, which has no status, this absence alone
   * marks it as under way.
   */
  readonly endTime?: number | undefined
}

/** What a piece of work says beside its result. */
export interface ActivityAdvisories {
  readonly warnings?: readonly string[] | undefined
  /** How its approval was given. */
  readonly approvalNote?: string | undefined
}

interface ActivityBase extends ActivityTiming, ActivityAdvisories {
  readonly id: string
}

/** "pending" while the user is asked, "denied" once the answer was no. */
export type ConfirmationStatus = string | undefined

export interface CommandActivity extends ActivityBase {
  readonly type: "command_tool_call"
  readonly command: string
  readonly description?: string | undefined
  /**
   * Not the last word on what is shown: resolveCommandStepState weighs it against the confirmation
   * and an interruption.
   */
  readonly status: "running" | "success" | "failed"
  readonly isInterrupted?: boolean | undefined
  readonly confirmationStatus?: ConfirmationStatus
  readonly output?: string | undefined
  readonly error?: string | undefined
}

/** How a call of a tool stands. */
export interface ToolCallProgress {
  /**
   * Says that the call is over, not that it went well.
   */
  readonly isDone: boolean
  readonly isInterrupted?: boolean | undefined
  /**
   * Only an explicit false counts as failure: a finished call without this field is shown as done.
   */
  readonly success?: boolean | undefined
  readonly confirmationStatus?: ConfirmationStatus
}

export interface FileActivity extends ActivityBase, ToolCallProgress {
  readonly type: "file_tool_call"
  readonly kind: "read" | "edit"
  /**
   * Each object is also the key under which its computed display is remembered, so a changed
   * operation has to be a new object.
   */
  readonly operations: readonly FileOperation[]
}

/** The call of any other tool. */
export interface GenericToolActivity extends ActivityBase, ToolCallProgress, ResultTruncation {
  readonly type: "generic_tool_call"
  readonly toolName: string
  readonly arguments?: unknown
  readonly result?: unknown
  readonly connector?: StepConnector | undefined
  readonly plugin?: StepPlugin | undefined
  readonly inlinePreview?: string | undefined
}

export interface CompactionActivity extends ActivityBase {
  readonly type: "compaction"
  readonly status: "running" | "completed" | "failed"
}

export interface SubagentTaskActivity extends ActivityBase {
  readonly type: "subagent_task"
  readonly agent: string
  readonly task: string
  readonly state: HarnessStepState
  readonly outputText?: string | undefined
  readonly response?: unknown
  readonly error?: string | undefined
  readonly turnsUsed?: number | undefined
}

export interface SubagentSpawnActivity extends ActivityBase {
  readonly type: "subagent_spawn_activity"
  readonly agentName: string
  readonly task: string
  readonly state: HarnessStepState
  readonly childSessionId?: string | undefined
  readonly outputText?: string | undefined
  readonly error?: string | undefined
}

export interface ProcessStartActivity extends ActivityBase {
  readonly type: "process_start_activity"
  readonly command: string
  readonly state: HarnessStepState
  readonly processId?: string | undefined
  /**
   * Ends up as the `result` of the step, which is null when there is no error.
   */
  readonly error?: string | undefined
}

export interface ReasoningActivity extends ActivityBase {
  readonly type: "reasoning"
  readonly content: string
}

export interface HookActivity extends ActivityBase {
  readonly type: "hook"
  readonly hookName: string
  /**
   * An open set of words: "running" and "failed" are recognised, and any other counts as done.
   */
  readonly status: string
  readonly content?: string | undefined
}
