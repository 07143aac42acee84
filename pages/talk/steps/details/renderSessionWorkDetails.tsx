/*
 * Chooses how the work of an agent or a process is shown. The first branch that fits wins: a task,
 * an operation with launch details, then a process with a command. The rest is shown like any
 * other tool call.
 */
import type { ReactNode } from "react"
import type { SessionWorkStep } from "../getHarnessStepTarget.ts"
import { HarnessReasoningMarkdown } from "../HarnessMarkdown.tsx"
import { DetailsCard, ProgramText } from "./DetailsCard.tsx"
import { renderToolCallDetails } from "./ToolCallPane.tsx"

/** What an agent was told to do and has answered, or what was asked of a process. */
export function renderSessionWorkDetails(step: SessionWorkStep): ReactNode {
  if (step.kind === "subagent_task") {
    // The response is read only if `outputText` is missing. An empty `outputText` stays, and then
    // no answer is drawn.
    return renderTask(step.task, step.outputText ?? readText(step.response), step.error)
  }
  if (step.kind === "subagent_operation" && step.launchDetails) {
    const { task, outputText, error } = step.launchDetails
    return renderTask(task, outputText, error)
  }
  if (step.kind === "process_operation" && step.command) {
    // Beside a command, a result that is text is shown as an error; other results are left out.
    const error = readText(step.result)
    return (
      <DetailsCard className="flex flex-col gap-2">
        <ProgramText>$ {step.command}</ProgramText>
        {error && <ProgramText className="text-danger">{error}</ProgramText>}
      </DetailsCard>
    )
  }
  return renderToolCallDetails(step)
}

/**
 * Each part that is empty or missing is left out, the answer together with its dividing line.
 */
const renderTask = (task: string, answer: string | undefined, error: string | undefined) => (
  <DetailsCard className="flex flex-col gap-2">
    {task && <HarnessReasoningMarkdown content={task} />}
    {answer && (
      <div className="border-t border-default pt-2">
        <HarnessReasoningMarkdown content={answer} />
      </div>
    )}
    {error && (
      <p dir="auto" className="text-danger">
        {error}
      </p>
    )}
  </DetailsCard>
)

const readText = (value: unknown): string | undefined =>
  typeof value === "string" ? value || undefined : undefined
