/*
 * Turns one effect into the chunk that shows it. The narrow forms are tried first: a background
 * process, a subagent with a display message, then a plain subagent. A form that doesn't fit gives
 * undefined, so the chain of ?? moves on until genericToolChunk, which takes whatever is left. The
 * builders share timesOf for the times, and the subagent and process forms share workState.
 * Whether approval is awaited comes from the caller and is not read from the entry.
 */
import { z } from "zod"
import { SubagentInputSchema } from "#shared/desktop/agent-runtime/effects.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { EntryOf } from "../Entry.ts"
import { effectAdvisories, effectResult, terminalEffect } from "./effectResult.ts"
import { toolWorkingPayload } from "./toolWorkingPayload.ts"

type Effect = EntryOf<"effect">
type WorkState = ChunkOf<"subagent_task">["state"]

/** How the runtime calls an effect that starts a command and doesn't wait for it. */
const BACKGROUND_PROCESS_KIND = "background_process"
const ProcessInputSchema = z.object({ command: z.string() })
const ProcessOutputSchema = z.object({ process_id: z.string() })

/** One step of the agent's work. `awaitsApproval` while the user is asked about it. */
export function toolChunkFromEffect(
  entry: Effect,
  turn: number,
  awaitsApproval: boolean
): ContentChunk {
  // An input that doesn't parse leaves this undefined, which skips both subagent forms and ends in
  // the generic chunk.
  const task =
    entry.detail.kind === "subagent"
      ? SubagentInputSchema.safeParse(entry.detail.input).data
      : undefined
  return (
    backgroundProcessStartChunk(entry, awaitsApproval) ??
    (task && subagentSpawnChunk(entry, task, awaitsApproval)) ??
    // The user allows the call of a tool, not yet a subagent.
    (task && !awaitsApproval ? subagentTaskChunk(entry, task) : undefined) ??
    genericToolChunk(entry, turn, awaitsApproval)
  )
}

/**
 * When toolWorkingPayload has something to draw, it takes the place of the raw input, and
 * publicResult is left out. A cancelled or skipped step is done but has no success field, as it
 * neither completed nor failed.
 */
export function genericToolChunk(
  entry: Effect,
  turn: number,
  awaitsApproval: boolean
): ChunkOf<"tool_call"> {
  const { kind, toolName, input, pluginName } = entry.detail
  const { status } = entry.state
  const payload = toolWorkingPayload(entry)
  const result = payload ? undefined : effectResult(entry)
  return {
    type: "tool_call",
    toolType: "raw",
    id: entry.id,
    name: toolName,
    turn,
    publicArguments: payload ? { ...payload } : genericToolArguments(input),
    ...(result && { publicResult: result }),
    publicMetadata: { harnessEffect: { kind } },
    isDone: terminalEffect(entry),
    isInterrupted: status === "cancelled",
    ...(status === "completed" && { success: true }),
    ...(status === "failed" && { success: false }),
    ...timesOf(entry),
    ...(awaitsApproval && { confirmationStatus: "pending" }),
    ...(pluginName !== undefined && { plugin: { name: pluginName } }),
    ...effectAdvisories(entry)
  }
}

/**
 * Copies a record, passes a string on as it is, and turns other input, such as a number, into an
 * empty object.
 */
const genericToolArguments = (input: unknown): string | Record<string, unknown> =>
  isRecord(input) ? { ...input } : typeof input === "string" ? input : {}

/** A subagent that has a name to be shown under. */
export function subagentSpawnChunk(
  entry: Effect,
  { agent, task }: z.infer<typeof SubagentInputSchema>,
  awaitsApproval: boolean
): ChunkOf<"subagent_task"> | undefined {
  const { display, childSessionId } = entry.detail
  if (display?.message === undefined) return undefined
  return {
    type: "subagent_task",
    id: entry.id,
    agent,
    task,
    agentName: display.message,
    ...(childSessionId !== undefined && { childSessionId }),
    ...subagentEnd(entry, awaitsApproval)
  }
}

/**
 * It can pass false because toolChunkFromEffect comes here only when no approval is awaited, so a
 * blocked subagent shows as running.
 */
const subagentTaskChunk = (
  entry: Effect,
  { agent, task }: z.infer<typeof SubagentInputSchema>
): ChunkOf<"subagent_task"> => ({
  type: "subagent_task",
  id: entry.id,
  agent,
  task,
  ...subagentEnd(entry, false)
})

/**
 * Output is held back while the status is pending, and an error is told only when the status is
 * failed.
 */
function subagentEnd(entry: Effect, awaitsApproval: boolean) {
  const { status, outputText, error } = entry.state
  return {
    state: workState(status, awaitsApproval),
    ...(status !== "pending" && outputText !== undefined && { outputText }),
    ...(status === "failed" && error && { error: error.message }),
    ...timesOf(entry),
    ...effectAdvisories(entry)
  }
}

function backgroundProcessStartChunk(
  entry: Effect,
  awaitsApproval: boolean
): ChunkOf<"process_start"> | undefined {
  const kind: string = entry.detail.kind
  const input = ProcessInputSchema.safeParse(entry.detail.input).data
  if (kind !== BACKGROUND_PROCESS_KIND || !input) return undefined
  const { status, output, error } = entry.state
  // Until the output holds an id, the chunk goes out without processId.
  const started = ProcessOutputSchema.safeParse(output).data
  return {
    type: "process_start",
    id: entry.id,
    command: input.command,
    ...(started && { processId: started.process_id }),
    ...(status === "failed" && error && { error: error.message }),
    state: workState(status, awaitsApproval),
    ...timesOf(entry)
  }
}

/**
 * A blocked effect is pending only while the user is asked about it. One blocked for another
 * reason, or not yet started, shows as running.
 */
function workState(status: Effect["state"]["status"], awaitsApproval: boolean): WorkState {
  switch (status) {
    case "completed":
      return "done"
    case "failed":
      return "failed"
    case "cancelled":
    case "skipped":
      return "interrupted"
    case "blocked":
      return awaitsApproval ? "pending" : "running"
    default:
      return "running"
  }
}

/**
 * An endTime would mark the step as over, so updatedAt is used for it only in a terminal status.
 */
const timesOf = (entry: Effect) => ({
  startTime: entry.createdAt,
  ...(terminalEffect(entry) && { endTime: entry.updatedAt })
})
