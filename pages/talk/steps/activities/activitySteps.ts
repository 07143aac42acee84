/*
 * Turns what an agent did into the steps that the page draws. activityPartToHarnessStep picks a
 * builder by `type`; the builder settles the state, often with a helper from stepStates, has the
 * common fields made by startStep or toStepBase, and adds those of its own kind. The terminal
 * options travel along because the same part reads differently once nothing can go on. No state is
 * kept here between calls. mergeActivityTiming stands apart from this path and joins the times of
 * two updates.
 */
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { getCommandDisplayCommand } from "../getCommandDisplayCommand.ts"
import type { HarnessStep, HarnessStepOf, HarnessStepState, StepBase } from "../HarnessStep.ts"
import { omitAbsent } from "../omitAbsent.ts"
import { specializeToolStep } from "../tool-steps/toolSteps.ts"
import { toStepBase } from "../toStepBase.ts"
import type {
  ActivityPart,
  ActivityTiming,
  CommandActivity,
  CompactionActivity,
  FileActivity,
  GenericToolActivity,
  HookActivity,
  ProcessStartActivity,
  ReasoningActivity,
  SubagentSpawnActivity,
  SubagentTaskActivity
} from "./activityParts.ts"
import {
  getRunningState,
  resolveCommandStepState,
  resolveLaunchStepState,
  resolveToolStepState,
  type TerminalOptions
} from "./stepStates.ts"
import { toFileOperationDisplay } from "./toFileOperationDisplay.ts"

/** The step that shows an activity. */
export function activityPartToHarnessStep(
  part: ActivityPart,
  terminalOptions: TerminalOptions
): HarnessStep {
  switch (part.type) {
    case "command_tool_call":
      return commandPartToHarnessStep(part, terminalOptions)
    case "file_tool_call":
      return filePartToHarnessStep(part, terminalOptions)
    case "generic_tool_call":
      return genericToolPartToHarnessStep(part, terminalOptions)
    case "compaction":
      return compactionPartToHarnessStep(part, terminalOptions)
    case "subagent_task":
      return subagentTaskPartToHarnessStep(part, terminalOptions)
    case "subagent_spawn_activity":
      return subagentSpawnPartToHarnessStep(part, terminalOptions)
    case "process_start_activity":
      return processStartPartToHarnessStep(part, terminalOptions)
    case "reasoning":
      return reasoningPartToHarnessStep(part, terminalOptions)
    // Only "hook" is left by now, and the compiler holds to it: a new member of the union without
    // a case above would not fit the parameter of hookPartToHarnessStep.
    default:
      return hookPartToHarnessStep(part)
  }
}

export function commandPartToHarnessStep(
  part: CommandActivity,
  terminalOptions: TerminalOptions
): HarnessStepOf<"command_tool"> {
  const { description, status, isInterrupted, confirmationStatus, output, error } = part
  // Converted before anything is derived from it, so that the full command and the short one come
  // from the same text.
  const command = showHiddenCharacters(part.command)
  const state = resolveCommandStepState(status, isInterrupted, confirmationStatus, terminalOptions)
  // An empty description is first made undefined, so that omitAbsent drops its key as well.
  return omitAbsent({
    ...startStep(part, state),
    kind: "command_tool",
    command,
    description: description || undefined,
    displayCommand: getCommandDisplayCommand(command),
    output,
    error
  })
}

export function filePartToHarnessStep(
  part: FileActivity,
  terminalOptions: TerminalOptions
): HarnessStepOf<"read_file" | "write_file"> {
  // The part itself serves as the progress that resolveToolStepState reads. Building the step
  // again is cheap for the same operation objects, since toFileOperationDisplay remembers them.
  return {
    ...startStep(part, resolveToolStepState(part, terminalOptions)),
    kind: part.kind === "edit" ? "write_file" : "read_file",
    operations: part.operations.map(toFileOperationDisplay)
  }
}

function genericToolPartToHarnessStep(
  part: GenericToolActivity,
  terminalOptions: TerminalOptions
): HarnessStep {
  const { toolName, result, connector, plugin, inlinePreview, resultTruncated, resultCut } = part
  // The call is first built as a general `tool_call` with its state settled. specializeToolStep
  // has the last word on the step, hence the wide return type.
  return specializeToolStep(
    omitAbsent({
      ...startStep(part, resolveToolStepState(part, terminalOptions)),
      kind: "tool_call",
      toolName,
      arguments: part.arguments,
      result,
      connector,
      plugin,
      inlinePreview,
      resultTruncated,
      resultCut
    })
  )
}

export function compactionPartToHarnessStep(
  part: CompactionActivity,
  { treatActivitiesAsTerminal }: TerminalOptions
): HarnessStepOf<"compact_context"> {
  // getRunningState would answer "interrupted" at the end. Ruling out "running" here instead lets
  // an unfinished summary fall through to "failed".
  const isRunning = part.status === "running" && !treatActivitiesAsTerminal
  // Half a summary is none: cut short, it has failed.
  const state = part.status === "completed" ? "done" : isRunning ? "running" : "failed"
  return { ...startStep(part, state), kind: "compact_context" }
}

export function subagentTaskPartToHarnessStep(
  part: SubagentTaskActivity,
  terminalOptions: TerminalOptions
): HarnessStepOf<"subagent_task"> {
  const { agent, task, outputText, response, error, turnsUsed } = part
  // Only "running" depends on the options; other states pass as they are. For a pending task,
  // startStep adds the callback name.
  const state = part.state === "running" ? getRunningState(terminalOptions) : part.state
  return omitAbsent({
    ...startStep(part, state),
    kind: "subagent_task",
    agent,
    task,
    outputText,
    response,
    error,
    turnsUsed
  })
}

export function subagentSpawnPartToHarnessStep(
  part: SubagentSpawnActivity,
  terminalOptions: TerminalOptions
): HarnessStepOf<"subagent_operation"> {
  const { agentName, task, outputText, error, childSessionId } = part
  // The order of the spreads matters: the resolved state follows `part` and so replaces the raw
  // one. Otherwise a launch left "running" would still say so at the end. startStep is not needed,
  // because resolveLaunchStepState brings the callback name itself.
  return omitAbsent({
    ...toStepBase({ ...part, ...resolveLaunchStepState(part.state, terminalOptions) }),
    kind: "subagent_operation",
    operation: "spawn",
    agentName,
    launchDetails: omitAbsent({ task, outputText, error }),
    subagentId: childSessionId,
    arguments: null,
    result: null
  })
}

export function processStartPartToHarnessStep(
  part: ProcessStartActivity,
  terminalOptions: TerminalOptions
): HarnessStepOf<"process_operation"> {
  const { command, processId, error } = part
  // Takes the same way as a spawned agent. The error goes into `result`, and null stands there
  // when nothing went wrong.
  return omitAbsent({
    ...toStepBase({ ...part, ...resolveLaunchStepState(part.state, terminalOptions) }),
    kind: "process_operation",
    operation: "start",
    command,
    processId,
    arguments: null,
    result: error ?? null
  })
}

function reasoningPartToHarnessStep(
  part: ReasoningActivity,
  { treatActivitiesAsTerminal }: TerminalOptions
): HarnessStepOf<"reasoning"> {
  // Compared with undefined, so an end time of 0 is an end too. Reasoning that is cut short
  // becomes "done", not "interrupted": what it holds so far is shown as it is.
  const isRunning = part.endTime === undefined && !treatActivitiesAsTerminal
  return {
    ...startStep(part, isRunning ? "running" : "done"),
    kind: "reasoning",
    content: part.content
  }
}

function hookPartToHarnessStep(part: HookActivity): HarnessStepOf<"hook"> {
  const { hookName: name, status, content } = part
  // A status such as "skipped" gives "done"; the word itself stays readable in the step's
  // `status`.
  const state = status === "running" ? "running" : status === "failed" ? "failed" : "done"
  return omitAbsent({ ...startStep(part, state), kind: "hook", name, status, content })
}

/**
 * Omit over the union leaves the fields that all parts share, so each kind of part fits. The state
 * given here is spread after the part and wins over one the part has: a task that says "running"
 * can become "interrupted".
 */
function startStep(part: Omit<ActivityPart, "state">, state: HarnessStepState): StepBase {
  // Spreading false adds nothing, so the callback name is there only while the user is being
  // asked.
  const isPending = state === "pending"
  return toStepBase({
    ...part,
    state,
    ...(isPending && { pendingCallbackName: "ask_user_confirmation" })
  })
}

/** From the first start to the last end. */
export function mergeActivityTiming(left: ActivityTiming, right: ActivityTiming): ActivityTiming {
  // A missing time becomes Infinity, which loses to any real one: 4 and 2 give 2, nothing and 0
  // give 0. If both are missing, Infinity remains and the key is left out below.
  const startTime = Math.min(left.startTime ?? Infinity, right.startTime ?? Infinity)
  // The mirror image, with -Infinity as the loser. An end that only one side knows therefore ends
  // the whole, even if the other side has none yet.
  const endTime = Math.max(left.endTime ?? -Infinity, right.endTime ?? -Infinity)
  return {
    ...(startTime < Infinity && { startTime }),
    ...(endTime > -Infinity && { endTime })
  }
}
