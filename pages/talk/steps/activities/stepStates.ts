/*
 * Decides which state a step shows when its flags may contradict one another. The resolvers for
 * commands and tools go through them in a fixed order: an open question to the user, an
 * interruption, a refusal, and then the work itself. getRunningState is the one place where
 * "running" gives way to "interrupted" once nothing can go on; a pending question stays pending
 * even then.
 */
import type { HarnessStepState } from "../HarnessStep.ts"
import type { CommandActivity, ConfirmationStatus, ToolCallProgress } from "./activityParts.ts"

export interface TerminalOptions {
  /** Nothing can go on any more: what still runs is shown as ended. */
  readonly treatActivitiesAsTerminal: boolean
}

export function resolveCommandStepState(
  status: CommandActivity["status"],
  isInterrupted: boolean | undefined,
  confirmationStatus: ConfirmationStatus,
  terminalOptions: TerminalOptions
): HarnessStepState {
  // A "pending" left over on a finished command is ignored, and its outcome decides.
  if (status === "running" && confirmationStatus === "pending") return "pending"
  // Has to stand before the refusal: a command both denied and interrupted shows as "interrupted".
  if (isInterrupted) return "interrupted"
  if (confirmationStatus === "denied") return "failed"
  if (status === "running") return getRunningState(terminalOptions)
  return status === "success" ? "done" : "failed"
}

export function resolveToolStepState(
  { isDone, isInterrupted, success, confirmationStatus }: ToolCallProgress,
  terminalOptions: TerminalOptions
): HarnessStepState {
  if (!isDone && confirmationStatus === "pending") return "pending"
  if (isInterrupted) return "interrupted"
  if (confirmationStatus === "denied") return "failed"
  if (!isDone) return getRunningState(terminalOptions)
  return success === false ? "failed" : "done"
}

/** Of an agent or a process that is started. It waits for nothing but the user. */
export function resolveLaunchStepState(
  state: HarnessStepState,
  terminalOptions: TerminalOptions
): { readonly state: HarnessStepState; readonly pendingCallbackName?: string } {
  if (state === "pending") return { state, pendingCallbackName: "ask_user_confirmation" }
  return { state: state === "running" ? getRunningState(terminalOptions) : state }
}

export const getRunningState = ({ treatActivitiesAsTerminal }: TerminalOptions) =>
  treatActivitiesAsTerminal ? "interrupted" : "running"
