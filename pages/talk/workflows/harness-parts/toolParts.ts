/*
 * Turns steps of a run into what is displayed: file parts, command steps, web searches and other
 * tool calls. getToolUIState reads a step's result once and remembers it; its "file" and "command"
 * shapes are what the first two converters take, while workingStepToHarnessStep parses the result
 * itself. Harness states come from getToolHarnessState, so a question about a call is weighed
 * before its outcome.
 */
import { z } from "zod"
import type { WorkflowStep, WorkflowStepOf } from "#shared/records/workflows/index.ts"
import { readToolWork, type ToolWork } from "../../message-model/index.ts"
import {
  getCommandDisplayCommand,
  toFileOperationDisplay,
  type HarnessStep,
  type HarnessStepOf
} from "../../steps/index.ts"
import {
  getStepEndTime,
  getStepProgressStatus,
  getStepStartTime,
  getStepTitle,
  getToolHarnessState,
  type StepTitles
} from "./stepProgress.ts"
import { toPendingConfirmation, type WorkflowToolConfirmation } from "./toolConfirmations.ts"
import { getGenericToolPublicResult, getWebSearchResults } from "./toolResults.ts"
import type { WorkflowFilePart } from "./WorkflowHarnessPart.ts"

type CommandState = Extract<ToolWork, { type: "command" }>
type FileState = Extract<ToolWork, { type: "file" }>

/**
 * Keyed by the step object and not by its id: a new object for the same step is read afresh, but
 * one changed in place would keep its old entry. Entries go when their step is no longer held.
 */
const toolStates = new WeakMap<WorkflowStep, ToolWork | null>()

/** What a step does with files or a command. Null for any other step. */
export function getToolUIState(step: WorkflowStep): ToolWork | null {
  if (step.type !== "working") return null
  // It is asked for with every event of the run.
  const known = toolStates.get(step)
  // Null is a remembered answer, "neither file nor command"; only undefined means that the step
  // has not been read.
  if (known !== undefined) return known
  const state = readToolWork(step.result) ?? null
  toolStates.set(step, state)
  return state
}

/** The tool calls that work on files: their parts carry the questions about them. */
export function buildFileToolIdSet(steps: readonly WorkflowStep[]): ReadonlySet<string> {
  const ids = new Set<string>()
  for (const step of steps) {
    const state = getToolUIState(step)
    // The same fallback as for toolId in fileToolUIStateToWorkflowPart. Both must stay alike, or a
    // part without a call id is no longer found by this set.
    if (state?.type === "file") ids.add(state.toolCallId ?? step.id)
  }
  return ids
}

export function fileToolUIStateToWorkflowPart({
  confirmation,
  step,
  toolUIState
}: {
  readonly confirmation: WorkflowToolConfirmation | undefined
  readonly step: WorkflowStep
  readonly toolUIState: FileState
}): WorkflowFilePart {
  // An answered question gives undefined here, and the part then has no such key. The part's
  // status comes from the step alone.
  const pendingConfirmation = confirmation && toPendingConfirmation(confirmation)
  return {
    type: "file_tool_call",
    toolId: toolUIState.toolCallId ?? step.id,
    operations: toolUIState.operations.map(toFileOperationDisplay),
    status: getStepProgressStatus(step),
    ...(pendingConfirmation && { pendingConfirmation })
  }
}

export function commandToolUIStateToHarnessStep(
  step: WorkflowStep,
  { toolCallId = step.id, command, description, result }: CommandState,
  confirmation: WorkflowToolConfirmation | undefined
): HarnessStepOf<"command_tool"> {
  const displayCommand = getCommandDisplayCommand(command)
  return {
    kind: "command_tool",
    id: toolCallId,
    command,
    description,
    ...(displayCommand !== undefined && { displayCommand }),
    output: result.status === "success" ? result.output : undefined,
    error: result.status === "failed" ? result.error : undefined,
    startTime: getStepStartTime(step),
    endTime: getStepEndTime(step),
    state: getToolHarnessState({
      confirmation,
      stepStatus: step.status,
      toolResultStatus: result.status
    })
  }
}

/**
 * A result that is absent counts as "running", so a call that has just begun still parses. Keys
 * that are not listed in toolUIState are let through.
 */
const otherTool = z.object({
  type: z.literal("tool"),
  toolUIState: z.looseObject({
    type: z.string(),
    toolCallId: z.string(),
    name: z.string().optional(),
    query: z.string().optional(),
    arguments: z.unknown(),
    result: z
      .object({ status: z.string(), value: z.unknown(), error: z.unknown() })
      .default({ status: "running", value: undefined, error: undefined })
  })
})

/** The work of a tool without a form of its own, or work that only has a title. */
export function workingStepToHarnessStep(
  step: WorkflowStepOf<"working">,
  confirmation: WorkflowToolConfirmation | undefined,
  titles: StepTitles
): HarnessStep {
  const times = { startTime: getStepStartTime(step), endTime: getStepEndTime(step) }
  // A result of another shape does not throw: tool is undefined, and id, state and title then come
  // from the step.
  const tool = otherTool.safeParse(step.result).data?.toolUIState
  const state = getToolHarnessState({
    confirmation,
    stepStatus: step.status,
    toolResultStatus: tool?.result.status
  })
  const base = { ...times, id: tool?.toolCallId ?? step.id, state }
  if (tool?.type === "web_search") {
    // Stays undefined until the search succeeds with a list, which differs from an empty list:
    // that one found nothing. A null favicon becomes undefined.
    const results = getWebSearchResults(tool.result)?.map(({ title, url, favicon }) => ({
      title,
      url,
      favicon: favicon ?? undefined
    }))
    return { ...base, kind: "web_search", query: tool.query, results }
  }
  const title = getStepTitle(step, titles)
  // Work without a tool uses its title as the tool's name, too. With a tool, the title may be
  // undefined, and the name falls back to the type.
  if (!tool) return { ...base, kind: "tool_call", title, toolName: title }
  return {
    ...base,
    kind: "tool_call",
    title: step.result?.title,
    toolName: tool.name ?? tool.type,
    arguments: tool.arguments,
    result: getGenericToolPublicResult(tool.result)
  }
}
