/*
 * Translates each step by a chain of choices: first its state, then whether it has a tool call,
 * then what that call is. A call is tried as a workflow, then as file or command work by the form
 * of its arguments, then by its name, and what remains becomes a plain tool call. Results are
 * remembered by step object, so a caller has to pass a new object for a step that has changed.
 */
import { KNOWLEDGE_BASE_SPECIAL_URI, type ChunkOf } from "#shared/records/chat/index.ts"
import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import {
  getToolCallDisplayName,
  toFileOperationDisplay,
  type HarnessStep,
  type HarnessStepState,
  type StepBase
} from "../../steps/index.ts"
import type { WorkingStep } from "../MessagePart.ts"
import { readSearchPictures } from "../tool-calls/readSearchPictures.ts"
import { readSearchResults } from "../tool-calls/readSearchResults.ts"
import { getSupportedToolCallName } from "../tool-calls/supportedToolCalls.ts"
import { readToolWork, type ToolWork } from "./readToolWork.ts"

const harnessSteps = new WeakMap<WorkingStep, HarnessStep>()

/** The steps as chats and coding sessions list them. The same step gives the same object. */
export function adaptWorkingStepsToHarnessSteps(
  steps: readonly WorkingStep[]
): readonly HarnessStep[] {
  return steps.map((step) => {
    const known = harnessSteps.get(step)
    if (known) return known
    const adapted = adapt(step)
    harnessSteps.set(step, adapted)
    return adapted
  })
}

function adapt(step: WorkingStep): HarnessStep {
  const { id, type, startTime, endTime, content = "", toolCall } = step
  const base = { id, state: getState(step), startTime, endTime }
  // A tool call decides before the type does; without one, any type but compaction and commentary
  // is drawn as reasoning.
  if (toolCall) return adaptToolCall(step, toolCall, base)
  if (type === "compaction") return { ...base, kind: "compact_context" }
  return { ...base, kind: type === "commentary" ? "commentary" : "reasoning", content }
}

/**
 * The order of the checks decides. A call that is not done and waits for confirmation is pending
 * even when it is also interrupted, and a denied one has failed even when isDone is true and
 * success is not false. In the last check only success === false means failed, so an undefined
 * success counts as done.
 */
function getState({ isDone, isInterrupted, success, toolCall }: WorkingStep): HarnessStepState {
  if (!isDone && toolCall?.confirmationStatus === "pending") return "pending"
  if (isInterrupted) return "interrupted"
  if (toolCall?.confirmationStatus === "denied") return "failed"
  if (!isDone) return "running"
  return success === false ? "failed" : "done"
}

function adaptToolCall(
  { name, isDone, workingDescription, doneDescription }: WorkingStep,
  toolCall: ChunkOf<"tool_call">,
  common: StepBase
): HarnessStep {
  const { integration, icon, publicArguments, publicResult, toolType } = toolCall
  const base = {
    ...common,
    title: isDone ? doneDescription : workingDescription,
    ...(common.state === "pending" && { pendingCallbackName: "ask_user_confirmation" })
  }
  if (toolType === "workflow") return { ...base, kind: "sub_workflow", name, subSteps: [] }

  const args = parseToolCallArguments(publicArguments)
  // The form of the arguments counts before the name, so a tool of any name whose arguments
  // describe file or command work is drawn as such.
  const work = readToolWork(args)
  if (work) return adaptToolWork(work, base, publicResult)

  // A tool of a named integration goes to the default branch even when it shares its name with a
  // built-in one such as web_search.
  const kind = integration?.name ? "tool" : getSupportedToolCallName(name)
  const query = readText(args, "query")
  switch (kind) {
    case "web_search":
      return {
        ...base,
        kind,
        query,
        results: readSearchResults(publicResult),
        images: readSearchPictures(publicResult)
      }
    case "news_search":
    case "search_library":
      return { ...base, kind, query }
    case "open_url":
      return { ...base, kind, url: readText(args, "url") }
    case "open_library_result":
      return { ...base, kind }
    case "generate_image":
    case "edit_image":
      return { ...base, kind, prompt: readText(args, "prompt") }
    default:
      return {
        ...base,
        kind: "tool_call",
        toolName: name,
        arguments: publicArguments,
        result: publicResult,
        // Where the service says in words what happens, it names the connector there.
        inlinePreview:
          base.title && integration?.name
            ? getToolCallDisplayName(name, integration.name)
            : (integration?.displayName ?? integration?.name),
        ...(integration?.name && {
          connector: {
            name: integration.name,
            displayName: integration.displayName ? { en: integration.displayName } : undefined,
            iconUrl: icon
          }
        })
      }
  }
}

/** A result that is longer than a few words has its place in the details. */
const LONGEST_PREVIEW = 40

function adaptToolWork(work: ToolWork, base: StepBase, publicResult: unknown): HarnessStep {
  if (work.type === "command") {
    const { command, description, result } = work
    return {
      ...base,
      kind: "command_tool",
      command,
      description,
      output: result.status === "success" ? result.output : undefined,
      error: result.status === "failed" ? result.error : undefined
    }
  }
  const operations = work.operations.map(toFileOperationDisplay)
  // With an empty list every() is true and some() is false, which gives read_file; a single
  // operation other than a read makes the step a change.
  const isRead = operations.every(({ operationType }) => operationType === "read")
  const isKnowledge = operations.some(({ uri }) =>
    uri.startsWith(KNOWLEDGE_BASE_SPECIAL_URI.prefix)
  )
  // A result of 40 characters still fits, one of 41 or one with a line break gives no preview.
  const isShort = typeof publicResult === "string" && publicResult.length <= LONGEST_PREVIEW
  return {
    ...base,
    inlinePreview: isShort && !publicResult.includes("\n") ? publicResult : undefined,
    operations,
    kind: isKnowledge
      ? isRead
        ? "knowledge_file_read"
        : "knowledge_file_change"
      : isRead
        ? "read_file"
        : "write_file"
  }
}

function readText(record: Readonly<Record<string, unknown>>, field: string): string | undefined {
  const value = record[field]
  return typeof value === "string" ? value : undefined
}
