/*
 * Picks the one thing that a step's title is about, such as a command, a file or an agent, and
 * gives null for kinds that have none.
 */
import type { HarnessStep } from "../HarnessStep.ts"
import { getNamedCommand } from "./formatCommandToolStepTitle.ts"
import { joinLines } from "./joinLines.ts"

export interface StepObject {
  /** As it stands in the step's title. */
  readonly name: string
  readonly isCode: boolean
}

/** What a step was done to, or with. */
export function getStepObject(step: HarnessStep): StepObject | null {
  switch (step.kind) {
    case "command_tool":
      return { name: getNamedCommand(step), isCode: true }
    case "process_operation":
      // An absent or empty command gives null, as does any operation but a start.
      return step.operation === "start" && step.command
        ? { name: joinLines(step.command), isCode: true }
        : null
    case "read_file":
    case "write_file":
    case "canvas_file_read":
    case "canvas_file_change":
    case "knowledge_file_read":
    case "knowledge_file_change":
    case "skill_file_change":
      // The first operation alone gives the name; without operations it is an empty text, not
      // null.
      return { name: step.operations[0]?.fileName ?? "", isCode: false }
    case "subagent_task":
      return { name: step.agent, isCode: false }
    default:
      return null
  }
}
