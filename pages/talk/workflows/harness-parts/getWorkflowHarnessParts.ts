/*
 * Turns the state of a run into the parts that are drawn. The steps are put in order, facts that
 * span several steps are gathered, each step is turned into parts, and PartList joins neighbours.
 * Two memories keep objects the same between calls: partsOfStep holds the parts of a single step,
 * and keepSame holds the finished parts after joining. Both rely on unchanged steps arriving as
 * the same objects.
 */
import type {
  WorkflowExecutionState,
  WorkflowStep,
  WorkflowStepOf,
  WorkflowSteps
} from "#shared/records/workflows/index.ts"
import { createKeepSame } from "../../message-model/index.ts"
import type { HarnessStep, StepBase } from "../../steps/index.ts"
import { assistantMessageStepToParts } from "./assistantMessageStepToParts.ts"
import { buildWorkflowMcpAppPart } from "./buildWorkflowMcpAppPart.ts"
import { getCanvasUri } from "./inputSchemas.ts"
import { PartList } from "./PartList.ts"
import {
  getBaseHarnessState,
  getStepEndTime,
  getStepProgressStatus,
  getStepStartTime,
  getStepTitle,
  type StepTitles
} from "./stepProgress.ts"
import {
  buildToolConfirmationMap,
  getToolCallIdFromWaitForInput,
  type ToolConfirmationMap,
  type WorkflowToolConfirmation
} from "./toolConfirmations.ts"
import {
  buildFileToolIdSet,
  commandToolUIStateToHarnessStep,
  fileToolUIStateToWorkflowPart,
  getToolUIState,
  workingStepToHarnessStep
} from "./toolParts.ts"
import type {
  WorkflowConnectorPart,
  WorkflowHarnessPart,
  WorkflowUserInputPart,
  WorkflowWorkingPart
} from "./WorkflowHarnessPart.ts"

/**
 * Lives outside the function because it has to remember parts from one call to the next.
 */
const keepSame = createKeepSame()

/** What a run shows by now. What did not change since the last event keeps its objects. */
export function getWorkflowHarnessParts({
  workflowState,
  titles,
  locale
}: {
  readonly workflowState: WorkflowExecutionState
  /** The same object while the language is the same. */
  readonly titles: StepTitles
  /** Chooses the language of what the service says of its tools. */
  readonly locale?: string | undefined
}): readonly WorkflowHarnessPart[] {
  const { id: workflowExecutionId, canvasUriToKeys = {} } = workflowState
  const steps = getOrderedSteps(workflowState)
  // Tool ids and confirmations are gathered from all steps before the loop, since a question can
  // come after the step it is about. A running command that is followed by its question is thus
  // drawn as pending.
  const run = {
    steps,
    workflowExecutionId,
    canvasUriToKeys,
    titles,
    locale,
    fileToolIds: buildFileToolIdSet(steps),
    confirmations: buildToolConfirmationMap(steps, workflowExecutionId)
  }
  const list = new PartList()
  for (const step of steps) {
    for (const part of stepToWorkflowHarnessParts(step, run)) list.add(part)
  }
  return list.parts.map((part) => {
    // The first step or operation serves as the lasting handle of a part. PartList makes a new
    // object whenever it joins parts, so a row of two commands would otherwise differ on each call
    // even if nothing happened.
    const first =
      part.type === "workflow_harness_working_step"
        ? part.steps[0]
        : part.type === "file_tool_call" && part.operations[0]
    return first ? keepSame(first, part) : part
  })
}

/**
 * An id that has no entry in stepsById is skipped. The result of a sub-agent has the same shape,
 * so its steps are read here too.
 */
const getOrderedSteps = ({ steps, stepsById }: WorkflowSteps): readonly WorkflowStep[] =>
  steps.flatMap((id) => stepsById[id] ?? [])

interface RunDetails {
  readonly steps: readonly WorkflowStep[]
  readonly workflowExecutionId: string
  readonly canvasUriToKeys: Readonly<Record<string, string>>
  readonly titles: StepTitles
  readonly locale: string | undefined
  readonly fileToolIds: ReadonlySet<string>
  readonly confirmations: ToolConfirmationMap
}

function stepToWorkflowHarnessParts(
  step: WorkflowStep,
  { confirmations, fileToolIds, canvasUriToKeys, workflowExecutionId, titles, ...run }: RunDetails
): readonly WorkflowHarnessPart[] {
  // The details must name whatever the parts take from outside the step, apart from the titles.
  // Anything left out would let old parts stay on screen after it changed.
  const remember = (details: string, make: () => readonly WorkflowHarnessPart[]) =>
    rememberParts(step, { details, titles }, make)
  switch (step.type) {
    case "assistant_message":
      // Not remembered here, because these parts depend on the other steps of the run as well, and
      // that list is new on each call.
      return assistantMessageStepToParts(step, { executionId: workflowExecutionId, ...run })
    case "wait_for_input": {
      const toolCallId = getToolCallIdFromWaitForInput(step)
      const uri = step.result && getCanvasUri(step.result.input_schema)
      // A question about a file tool without a canvas gives "true,". When the file tool or the
      // canvas key turns up later, the text changes and the parts are made anew.
      const details = [toolCallId && fileToolIds.has(toolCallId), uri && canvasUriToKeys[uri]]
      return remember(details.join(), () =>
        waitForInputStepToParts({ canvasUriToKeys, fileToolIds, step, workflowExecutionId })
      )
    }
    case "sub_agent":
      // Only the titles matter beside the step, and rememberParts compares those itself, so the
      // details stay empty.
      return remember("", () => subAgentStepToParts(step, titles))
    case "working": {
      // Confirmations are found by the id of the tool call. The id of the step stands in where
      // there is no tool state.
      const toolCallId = getToolUIState(step)?.toolCallId ?? step.id
      const confirmation = confirmations.get(toolCallId)
      // Without a confirmation this reads "undefined undefined". A question or its answer changes
      // the text, so the part is made again although the working step is still the same object.
      return remember(`${confirmation?.status} ${confirmation?.taskId}`, () => [
        workingStepToPart(step, confirmation, titles)
      ])
    }
    case "connector_auth":
      return remember("", () => connectorStepToParts(step))
    default:
      // Only app steps are left here, as the parameter type of mcpAppStepToPart demands.
      return remember("", () => [mcpAppStepToPart(step, workflowExecutionId, titles)])
  }
}

/** What the parts of a step depend on beside the step. */
interface PartsContext {
  readonly details: string
  readonly titles: StepTitles
}

interface StepParts extends PartsContext {
  readonly parts: readonly WorkflowHarnessPart[]
}

/**
 * Keyed by the step object, so an entry goes when its step does. A step changed in place would
 * still yield its old parts; a change has to come as a new object.
 */
const partsOfStep = new WeakMap<WorkflowStep, StepParts>()

function rememberParts(
  step: WorkflowStep,
  context: PartsContext,
  make: () => readonly WorkflowHarnessPart[]
): readonly WorkflowHarnessPart[] {
  const known = partsOfStep.get(step)
  // Titles are compared by identity. An equal but new titles object makes the parts of each step
  // again.
  if (known?.details === context.details && known.titles === context.titles) return known.parts
  const parts = make()
  partsOfStep.set(step, { ...context, parts })
  return parts
}

/** A form, or what was filled in. A question about files stands with the files. */
function waitForInputStepToParts({
  canvasUriToKeys,
  fileToolIds,
  step,
  workflowExecutionId: executionId
}: Pick<RunDetails, "canvasUriToKeys" | "fileToolIds" | "workflowExecutionId"> & {
  readonly step: WorkflowStepOf<"wait_for_input">
}): readonly WorkflowUserInputPart[] {
  if (!step.result) return []
  const { input_schema: schema, input: content } = step.result
  const toolCallId = getToolCallIdFromWaitForInput(step)
  // The file part already carries this question as its pendingConfirmation, so a form would show
  // it twice. A question about a command keeps its form.
  if (toolCallId !== null && fileToolIds.has(toolCallId)) return []
  const uri = getCanvasUri(schema)
  const canvasKey = uri === null ? undefined : canvasUriToKeys[uri]
  // A null answer is kept as content, and only undefined is left out. A canceled question is not
  // validated, because only success counts.
  return [
    {
      type: "user_input",
      schema,
      ...(content !== undefined && { content }),
      inputValidated: step.status === "success",
      target: { type: "workflow-user-input", executionId, taskId: step.id },
      ...(canvasKey !== undefined && { canvasKey })
    }
  ]
}

/** The steps of another run, behind one line. */
function subAgentStepToParts(
  step: WorkflowStepOf<"sub_agent">,
  titles: StepTitles
): readonly WorkflowWorkingPart[] {
  // The name and the nested steps are both in the result, so there is no row before it arrives.
  // Nested steps give just a title and a state, without going deeper.
  if (!step.result) return []
  return [
    toWork({
      ...toBase(step),
      kind: "sub_workflow",
      name: step.result.name,
      subSteps: getOrderedSteps(step.result).map((nested) => ({
        title: getStepTitle(nested, titles),
        state: getBaseHarnessState(nested)
      }))
    })
  ]
}

function workingStepToPart(
  step: WorkflowStepOf<"working">,
  confirmation: WorkflowToolConfirmation | undefined,
  titles: StepTitles
): WorkflowHarnessPart {
  // A step without tool state falls to the default branch and becomes a general row.
  const toolUIState = getToolUIState(step)
  switch (toolUIState?.type) {
    case "file":
      return fileToolUIStateToWorkflowPart({ confirmation, step, toolUIState })
    case "command":
      return toWork(commandToolUIStateToHarnessStep(step, toolUIState, confirmation))
    default:
      return toWork(workingStepToHarnessStep(step, confirmation, titles))
  }
}

const connectorStepToParts = (
  step: WorkflowStepOf<"connector_auth">
): readonly WorkflowConnectorPart[] => {
  if (!step.result) return []
  // The connector's id stands in for a missing name, so the part has something to call it by.
  const { connector_id: connectorId, name = connectorId } = step.result
  const status = getStepProgressStatus(step)
  return [{ type: "connector_auth", connectorId, connector: { name }, status }]
}

const mcpAppStepToPart = (
  step: WorkflowStepOf<"mcp_app">,
  executionId: string,
  titles: StepTitles
): WorkflowHarnessPart =>
  buildWorkflowMcpAppPart({
    executionId,
    stepId: step.id,
    status: step.status,
    startTime: getStepStartTime(step),
    endTime: getStepEndTime(step),
    payload: step.result
  }) ?? toWork(mcpAppStepToHarnessStep(step, titles))

/** Without a page to show, a row tells which tool it was. */
const mcpAppStepToHarnessStep = (
  step: WorkflowStepOf<"mcp_app">,
  titles: StepTitles
): HarnessStep => ({
  ...toBase(step),
  kind: "tool_call",
  title: getStepTitle(step, titles),
  toolName: step.result?.tool_name ?? "mcp_app",
  arguments: step.result?.tool_arguments
})

const toBase = (step: WorkflowStep): StepBase => ({
  id: step.id,
  state: getBaseHarnessState(step),
  startTime: getStepStartTime(step),
  endTime: getStepEndTime(step)
})

/**
 * A row of one step. Four such rows in succession become one row of four in PartList.
 */
const toWork = (step: HarnessStep): WorkflowWorkingPart => ({
  type: "workflow_harness_working_step",
  steps: [step]
})
