import type { TaskCallbackResult } from "../chat/index.ts"
import { isObject } from "../tool-calls/index.ts"
import type { TaskCallbackChunk } from "./pendingTaskCallbacks.ts"

/** What a coding session asks before it does something. */
export interface AskUserConfirmation {
  readonly callbackId: string
  readonly action: string
  readonly description: string
  /** What is done cannot be undone. */
  readonly isDestructive: boolean
}

export interface ConfirmationAnswer {
  readonly confirmed: boolean
  readonly reason?: string | undefined
}

export function getPendingAskUserConfirmation(
  chunk: TaskCallbackChunk | undefined
): AskUserConfirmation | null {
  if (chunk?.callbackName !== "ask_user_confirmation") return null
  const { taskName, taskInput } = chunk.input
  return {
    callbackId: chunk.callbackId,
    action: taskName,
    ...parseAskUserConfirmationTaskInput(taskInput)
  }
}

/** The agent writes it: what is missing or no text says nothing. */
export function parseAskUserConfirmationTaskInput(
  taskInput: unknown
): Pick<AskUserConfirmation, "description" | "isDestructive"> {
  const { description, is_destructive: isDestructive } = isObject(taskInput) ? taskInput : {}
  return {
    description: typeof description === "string" ? description.trim() : "",
    isDestructive: isDestructive === true
  }
}

/** Shown until the agent has taken the answer. */
export const buildAskUserConfirmationOptimisticResult = ({
  confirmed,
  reason
}: ConfirmationAnswer): TaskCallbackResult => ({
  status: "submitted",
  value: confirmed ? { confirmation: "allow" } : { confirmation: "deny", ...(reason && { reason }) }
})
