/*
 * Turns a generic tool call into the step kind that fits its tool, choosing a converter by tool
 * name and reading arguments and result through zod schemas. Each converter copies the shared
 * fields from toStepBase and adds its own. Null from a converter means that the call isn't its
 * concern or lacks what it needs, and the next one is asked. A payload that doesn't fit its schema
 * costs only the fields read from it, unless the converter can't do without them.
 */
import { z } from "zod"
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"
import type { HarnessStep, HarnessStepOf, SearchResult } from "../HarnessStep.ts"
import { omitAbsent } from "../omitAbsent.ts"
import { toStepBase } from "../toStepBase.ts"
import {
  CONNECTOR_TOOL_NAME,
  CRON_TOOL_ACTIONS,
  getOskaToolName,
  PROCESS_TOOL_OPERATIONS,
  SUBAGENT_TOOL_OPERATIONS
} from "./agentTools.ts"
import { decodeEffectPayload } from "./decodeEffectPayload.ts"
import { getSearchToolFunctionsDisplay } from "./toolResults.ts"

/** The call of some tool, before anybody has looked which one it is. */
export type GenericToolStep = HarnessStepOf<"tool_call">

/** A call of a tool that we know becomes a step of its own kind. */
export function specializeToolStep(step: GenericToolStep): HarnessStep {
  // The first converter that returns a step wins. A known tool whose converter gives up, such as a
  // scratchpad read without any path, passes through the others and ends as the same object that
  // came in.
  return (
    specializeOskaToolStep(step) ??
    toSubagentOperationStep(step) ??
    toProcessOperationStep(step) ??
    toCronStep(step) ??
    toConnectorToolCallStep(step) ??
    step
  )
}

function specializeOskaToolStep(step: GenericToolStep): HarnessStep | null {
  switch (getOskaToolName(step.toolName)) {
    case "scratchpad":
      return toScratchpadStep(step)
    case "search_tool_functions":
      return toSearchToolFunctionsStep(step)
    case "wait":
      return toWaitStep(step)
    case "web_fetch":
      return toOpenUrlStep(step)
    case "web_search":
      return toWebSearchStep(step)
    case "worktree_add":
      return toWorktreeStep(step)
    case "inspect_skill":
      return toInspectSkillStep(step)
    default:
      return null
  }
}

/**
 * The name must carry both parts: "connector.notes.create_page" gives "notes" and "create_page". A
 * connector already on the step wins over the one made here, which holds nothing but the name.
 */
export function toConnectorToolCallStep(step: GenericToolStep): HarnessStepOf<"tool_call"> | null {
  const [, connectorName, toolName] = CONNECTOR_TOOL_NAME.exec(step.toolName) ?? []
  if (!connectorName || !toolName) return null
  return omitAbsent({
    ...toStepBase(step),
    kind: "tool_call",
    toolName,
    connector: step.connector ?? { name: connectorName },
    arguments: step.arguments,
    result: step.result,
    inlinePreview: step.inlinePreview
  })
}

const subagentResult = z.object({
  structured_content: z.object({ type: z.string(), error: z.string().optional() })
})
const subagentDetails = z.object({
  agentName: z.string().optional(),
  task: z.string().optional()
})

export function toSubagentOperationStep(
  step: GenericToolStep
): HarnessStepOf<"subagent_operation"> | null {
  // Only the table's own keys count, so a tool named "constructor" doesn't find an operation in
  // the prototype.
  const operation = getOwn(SUBAGENT_TOOL_OPERATIONS, step.toolName)
  if (operation === undefined) return null
  const content = decodeEffectPayload(subagentResult, step.result)?.structured_content
  // State is spread after the base so that "failed" replaces the call's own state. Null stands in
  // for absent arguments or results, so both keys are there on each of these steps.
  const base = {
    ...toStepBase(step),
    // The call may have succeeded in telling that nothing came of it.
    ...(content?.type === "error" && { state: "failed" as const }),
    kind: "subagent_operation" as const,
    operation,
    arguments: step.arguments ?? null,
    result: step.result ?? null
  }
  if (operation === "list" || operation === "list_configs") return base

  const { agentName = null, task } = decodeEffectPayload(subagentDetails, step.arguments) ?? {}
  // A failed call may give its reason as plain text instead of an object. The string result of a
  // call that didn't fail is no error, hence the check of state; an error in structured content
  // goes first.
  const failure =
    step.state === "failed" && typeof step.result === "string" ? step.result : undefined
  const error = content?.error ?? failure
  return {
    ...base,
    agentName,
    ...(operation === "spawn" &&
      task !== undefined && { launchDetails: omitAbsent({ task, error }) })
  }
}

const processTarget = z.object({ process_id: z.string() })

export function toProcessOperationStep(
  step: GenericToolStep
): HarnessStepOf<"process_operation"> | null {
  const operation = getOwn(PROCESS_TOOL_OPERATIONS, step.toolName)
  if (operation === undefined) return null
  // Arguments may come as JSON text: '{"process_id":"7"}' gives processId "7", while the step
  // keeps the text unparsed. Without a readable id the key is dropped and the step still stands.
  return omitAbsent({
    ...toStepBase(step),
    kind: "process_operation",
    operation,
    processId: decodeEffectPayload(processTarget, step.arguments)?.process_id,
    arguments: step.arguments ?? null,
    result: step.result ?? null
  })
}

const scratchpadArguments = z.object({
  action: z.string(),
  path: z.string().optional(),
  content: z.string().optional()
})
const scratchpadResult = z.object({
  files: z.array(z.unknown()).optional(),
  path: z.string().optional(),
  content: z.string().optional()
})

export function toScratchpadStep(step: GenericToolStep): HarnessStepOf<"scratchpad"> | null {
  const request = decodeEffectPayload(scratchpadArguments, step.arguments)
  if (!request) return null
  const { action } = request
  const result = decodeEffectPayload(scratchpadResult, step.result)
  const base = { ...toStepBase(step), kind: "scratchpad" as const, action }
  if (action === "list") return omitAbsent({ ...base, files: result?.files })
  // An empty path in the request gives way to the one in the result, which ?? would not allow.
  const path = request.path || result?.path
  if (!path) return null
  // A write takes its content from the request, as its result may hold the old text. Other actions
  // take it from the result: a read with "new" in the request and "old" in the result gives "old".
  const content = (action === "write" ? request.content : result?.content) || undefined
  return omitAbsent({ ...base, path, content })
}

const toolSearchArguments = z.object({ mode: z.string() })
const toolSearchResult = z.object({ toolCount: z.number(), connectorNoticeCount: z.number() })

export function toSearchToolFunctionsStep(
  step: GenericToolStep
): HarnessStepOf<"search_tool_functions"> | null {
  const request = decodeEffectPayload(toolSearchArguments, step.arguments)
  const result = decodeEffectPayload(toolSearchResult, step.result)
  if (!request && !result) return null
  // With toolCount 0 and connectorNoticeCount 3 the count is 3; once tools are found, notices
  // aren't added. The display fields are spread last and can replace that count: a text result
  // with relevantFunctionCount 2 gives 2.
  return omitAbsent({
    ...toStepBase(step),
    kind: "search_tool_functions",
    mode: request?.mode,
    resultCount: result && (result.toolCount > 0 ? result.toolCount : result.connectorNoticeCount),
    ...getSearchToolFunctionsDisplay(step.result)
  })
}

const openedPage = z.object({ url: z.string() })

function toOpenUrlStep(step: GenericToolStep): HarnessStepOf<"open_url"> | null {
  const page = decodeEffectPayload(openedPage, step.arguments)
  if (!page) return null
  return omitAbsent({ ...toStepBase(step), kind: "open_url", url: page.url, result: step.result })
}

const waitArguments = z.object({ timeout_ms: z.number() })
const waitResult = z.object({ structured_content: z.object({ reason: z.string() }) })

export function toWaitStep(step: GenericToolStep): HarnessStepOf<"wait"> {
  const reason = decodeEffectPayload(waitResult, step.result)?.structured_content.reason
  return {
    ...toStepBase(step),
    kind: "wait",
    mode: "input",
    limitMs: decodeEffectPayload(waitArguments, step.arguments)?.timeout_ms ?? null,
    ...(reason === "timeout" && { timedOut: true })
  }
}

export const toWebSearchStep = (step: GenericToolStep): HarnessStepOf<"web_search"> =>
  omitAbsent({
    ...toStepBase(step),
    kind: "web_search",
    ...(toWebSearchResults(step) ?? { query: readSearchQuery(step.arguments) })
  })

const webSearchOutput = z.object({
  query: z.string(),
  sources: z.array(z.object({ title: z.string(), url: z.string() }))
})
const searchCards = z.record(
  z.string(),
  z.object({
    title: z.string(),
    url: z.string(),
    metadata: z.object({ favicon: z.string().optional() }).optional()
  })
)

interface WebSearchResults {
  readonly query?: string | undefined
  readonly results: readonly SearchResult[]
}

/**
 * Two shapes of result are tried in turn: an object with query and sources, then a record of
 * cards, whose keys are dropped. The first brings its own query; for cards it comes from the
 * arguments.
 */
export function toWebSearchResults(step: GenericToolStep): WebSearchResults | undefined {
  const output = decodeEffectPayload(webSearchOutput, step.result)
  if (output) return { query: output.query, results: output.sources }
  const cards = decodeEffectPayload(searchCards, step.result)
  if (!cards) return undefined
  // Object.values puts integer-like keys first, in ascending order, and the rest as inserted; the
  // results keep that order.
  const results = Object.values(cards).map(({ title, url, metadata }) =>
    omitAbsent({ title, url, favicon: metadata?.favicon || undefined })
  )
  return omitAbsent({ query: readSearchQuery(step.arguments), results })
}

const searchArguments = z.object({ query: z.string() })

const readSearchQuery = (toolArguments: unknown): string | undefined =>
  decodeEffectPayload(searchArguments, toolArguments)?.query || undefined

const worktreeArguments = z.object({
  progress: z.object({
    phase: z.string(),
    completedFiles: z.number().optional(),
    totalFiles: z.number().optional()
  })
})

export function toWorktreeStep(step: GenericToolStep): HarnessStepOf<"tool_call"> {
  const progress = decodeEffectPayload(worktreeArguments, step.arguments)?.progress
  return omitAbsent({
    ...toStepBase(step),
    kind: "tool_call",
    toolName: "worktree_add",
    ...(progress ? { worktreeProgress: progress } : { arguments: step.arguments }),
    result: step.result
  })
}

/**
 * One bad field fails the whole object: an interval of 0 leaves the step without prompt, schedule
 * and loopId, though its action stays.
 */
const cronArguments = z.object({
  prompt: z.string().optional(),
  cron: z.string().optional(),
  interval_seconds: z.number().positive().optional(),
  loop_id: z.string().optional()
})

function toCronStep(step: GenericToolStep): HarnessStepOf<"cron"> | null {
  const action = getOwn(CRON_TOOL_ACTIONS, step.toolName)
  if (action === undefined) return null
  const {
    prompt,
    cron: expression,
    interval_seconds: seconds,
    loop_id: loopId
  } = decodeEffectPayload(cronArguments, step.arguments) ?? {}
  // A non-empty expression wins over an interval. With interval_seconds 60 and no cron, the
  // schedule is an interval of 60 seconds; with neither, the key is left out.
  return omitAbsent({
    ...toStepBase(step),
    kind: "cron",
    action,
    prompt,
    schedule: expression
      ? { type: "cron", expression }
      : seconds !== undefined
        ? { type: "interval", seconds }
        : undefined,
    loopId,
    output: readTextOutput(step.result)
  })
}

/** The text of a result, also where it comes in blocks. */
function readTextOutput(result: unknown): string | undefined {
  if (typeof result === "string") return result || undefined
  if (!Array.isArray(result)) return undefined
  // Blocks without text are skipped: "a", an image and "b" give two lines, "a" and "b".
  const texts = result.flatMap((block: unknown) =>
    isObject(block) && typeof block["text"] === "string" ? [block["text"]] : []
  )
  return texts.join("\n") || undefined
}

/**
 * An empty skill name fails the schema, so such a call stays generic instead of becoming a step
 * with nothing to name.
 */
const skillArguments = z.object({ skill: z.string().min(1), file: z.string().optional() })

function toInspectSkillStep(step: GenericToolStep): HarnessStepOf<"inspect_skill"> | null {
  const request = decodeEffectPayload(skillArguments, step.arguments)
  if (!request) return null
  return omitAbsent({
    ...toStepBase(step),
    kind: "inspect_skill",
    skillDisplayName: request.skill,
    skillSupportFileDisplayName: request.file || undefined,
    plugin: step.plugin
  })
}
