/*
 * Turns the chunks of a coding session into activity parts and shortens lists of such parts. A
 * tool call becomes a command, a file or a generic activity, depending on whether its public
 * arguments parse as tool work; subagents, processes and hooks have converters of their own. The
 * list functions accept activity parts mixed with parts of other types, which they pass on as they
 * are. A weak map by chunk and two keepers outlive the single call, so that an answer read anew
 * can reuse earlier objects.
 */
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { ToolWorkSchema, type ToolWork } from "#shared/service/code/toolWork.ts"
import { createKeepSame } from "../../../talk/message-model/index.ts"
import {
  mergeActivityTiming,
  omitAbsent,
  resultTruncation,
  type ActivityAdvisories,
  type ActivityPart,
  type CommandActivity,
  type ConfirmationStatus,
  type FileActivity,
  type GenericToolActivity,
  type HarnessStepState,
  type HookActivity,
  type SubagentSpawnActivity,
  type SubagentTaskActivity
} from "../../../talk/steps/index.ts"

/**
 * The Record type demands an entry for each type of ActivityPart, so a type added there does not
 * compile until it is listed here.
 */
const activityTypes: Readonly<Record<ActivityPart["type"], true>> = {
  reasoning: true,
  command_tool_call: true,
  file_tool_call: true,
  generic_tool_call: true,
  subagent_task: true,
  subagent_spawn_activity: true,
  process_start_activity: true,
  compaction: true,
  hook: true
}

/**
 * Looks at own keys, so a type spelled like a member of Object.prototype, such as "toString", is
 * not taken for an activity.
 */
export const isCodeActivityPart = <Part extends { readonly type: string }>(
  part: Part
): part is Extract<Part, ActivityPart> => Object.hasOwn(activityTypes, part.type)

/**
 * Keyed by the chunk object, so an entry can go when its chunk does. A chunk changed in place
 * would still give its old activity: news of a call has to come as a new object.
 */
const toolCallActivities = new WeakMap<ChunkOf<"tool_call">, ActivityPart>()

/**
 * What the call of a tool did, where its arguments tell of that; else the call itself. The same chunk
 * gives the same activity: an answer is read again with every word of it, and its files may be long.
 */
export function toToolCallActivity(chunk: ChunkOf<"tool_call">): ActivityPart {
  const known = toolCallActivities.get(chunk)
  if (known) return known
  const activity = readToolCall(chunk)
  toolCallActivities.set(chunk, activity)
  return activity
}

function readToolCall(chunk: ChunkOf<"tool_call">): ActivityPart {
  // A failed parse does not throw but leaves `data` undefined, so arguments of another shape end
  // up as a generic activity.
  const work = ToolWorkSchema.safeParse(chunk.publicArguments).data?.toolUIState
  if (!work) return toGenericToolActivity(chunk)
  return work.type === "command" ? toCommandActivity(chunk, work) : toFileActivity(chunk, work)
}

type Work<Type extends string> = Extract<ToolWork["toolUIState"], { readonly type: Type }>

/**
 * Spreads `result` after the fields of the chunk, so a field of the same name in it wins; an
 * undefined result adds nothing. Unlike the file and generic activities, this one does not copy
 * isDone and success from the chunk.
 */
function toCommandActivity(
  chunk: ChunkOf<"tool_call">,
  { command, description, result }: Work<"command">
): CommandActivity {
  const { id, isInterrupted, confirmationStatus } = chunk
  return omitAbsent({
    type: "command_tool_call",
    id,
    command,
    description,
    isInterrupted,
    confirmationStatus,
    ...result,
    ...pickSideFields(chunk)
  })
}

/**
 * One operation other than a read makes the whole call an edit: two reads and a change give
 * "edit". An empty list would give "read", since `every` holds for it.
 */
const toFileActivity = (
  chunk: ChunkOf<"tool_call">,
  { operations }: Work<"file">
): FileActivity => ({
  type: "file_tool_call",
  id: chunk.id,
  kind: operations.every(({ type }) => type === "read") ? "read" : "edit",
  operations,
  ...pickProgress(chunk),
  ...pickSideFields(chunk)
})

/**
 * The preview prefers the display name and falls back to the plain name. A connector is set just
 * for an integration with a non-empty name, and the call's icon goes with it.
 */
function toGenericToolActivity(chunk: ChunkOf<"tool_call">): GenericToolActivity {
  const { id, name, integration, icon, plugin, publicArguments, publicResult } = chunk
  return omitAbsent({
    type: "generic_tool_call",
    id,
    toolName: name,
    arguments: publicArguments,
    result: publicResult,
    plugin,
    inlinePreview: integration?.displayName ?? integration?.name,
    connector: integration?.name
      ? omitAbsent({
          name: integration.name,
          displayName: integration.displayName ? { en: integration.displayName } : undefined,
          iconUrl: icon
        })
      : undefined,
    ...resultTruncation({ toolCall: chunk }),
    ...pickProgress(chunk),
    ...pickSideFields(chunk)
  })
}

/**
 * Shows a pending task as running, while toSubagentSpawnActivity keeps "pending" for the same type
 * of chunk.
 */
export function toSubagentTaskActivity(chunk: ChunkOf<"subagent_task">): SubagentTaskActivity {
  const { id, agent, task, state, outputText, response, error, turnsUsed } = chunk
  return omitAbsent({
    type: "subagent_task",
    id,
    agent,
    task,
    state: state === "pending" ? "running" : toStepState(state),
    outputText,
    response,
    error,
    turnsUsed,
    ...pickSideFields(chunk)
  })
}

export function toSubagentSpawnActivity(chunk: ChunkOf<"subagent_task">): SubagentSpawnActivity {
  // The default applies when the chunk has no agentName; `agent` itself does not reach the result.
  const { id, agent, agentName = agent, task, state, outputText, error, childSessionId } = chunk
  return omitAbsent({
    type: "subagent_spawn_activity",
    id,
    agentName,
    task,
    state: toStepState(state),
    outputText,
    error,
    childSessionId,
    ...pickSideFields(chunk)
  })
}

export const toProcessStartActivity = (chunk: ChunkOf<"process_start">): ActivityPart => {
  const { id, command, processId, error, state } = chunk
  return omitAbsent({
    type: "process_start_activity",
    id,
    command,
    processId,
    error,
    state: toStepState(state),
    ...pickSideFields(chunk)
  })
}

export const toHookActivity = ({
  hookId,
  hookName,
  status,
  content
}: ChunkOf<"hook">): HookActivity => ({ type: "hook", id: hookId, hookName, status, content })

/**
 * Has to be complete, since toStepState turns a state that is not listed into "done"; the Record
 * type makes the compiler see to that.
 */
const stepStates: Readonly<Record<HarnessStepState, true>> = {
  pending: true,
  running: true,
  done: true,
  failed: true,
  interrupted: true
}

/** A state that this version does not know is no reason to show work as going on. */
const toStepState = (state: string): HarnessStepState =>
  Object.hasOwn(stepStates, state) ? (state as HarnessStepState) : "done"

const pickProgress = ({
  isDone,
  isInterrupted,
  success,
  confirmationStatus
}: ChunkOf<"tool_call">) => omitAbsent({ isDone, isInterrupted, success, confirmationStatus })

/**
 * Names just the fields that pickSideFields reads, so chunks of several types fit it. The explicit
 * undefined lets them be passed on even where a field is there without a value.
 */
interface SideFields extends ActivityAdvisories {
  readonly startTime?: number | undefined
  readonly endTime?: number | undefined
}

/**
 * An empty list of warnings and an empty note count as absent, like ones that were not sent.
 */
const pickSideFields = ({ startTime, endTime, warnings, approvalNote }: SideFields): SideFields =>
  omitAbsent({
    startTime,
    endTime,
    warnings: warnings?.length ? warnings : undefined,
    approvalNote: approvalNote || undefined
  })

/**
 * Two keepers, because the same file part can be the first argument to both: when an update is
 * joined to it, and when a run that it begins is merged.
 */
const keepSameUpdate = createKeepSame()
const keepSameMerge = createKeepSame()

/** One part for each activity, at the place where it was first heard of. */
export function consolidateActivityUpdates<Part extends { readonly type: string }>(
  parts: readonly (Part | ActivityPart)[]
): (Part | ActivityPart)[] {
  const consolidated: (Part | ActivityPart)[] = []
  // Index in `consolidated` by activity id. The indexes stay right because the list is only
  // appended to or replaced in place.
  const places = new Map<string, number>()
  for (const part of parts) {
    const place = isCodeActivityPart(part) ? places.get(part.id) : undefined
    // Compared with undefined, since 0 is the place of the first part.
    if (place !== undefined) {
      const earlier = consolidated[place]!
      // Fields of the later part win, and those that it lacks stay from the earlier one. An
      // activity, a text and an update of that activity thus give two parts, the updated activity
      // first.
      consolidated[place] = keepSameUpdate(earlier, { ...earlier, ...part })
      continue
    }
    if (isCodeActivityPart(part)) places.set(part.id, consolidated.length)
    consolidated.push(part)
  }
  return consolidated
}

/** Files that are read one after the other are one activity, and so are files that are changed. */
export function mergeAdjacentFileParts<Part extends { readonly type: string }>(
  parts: readonly (Part | ActivityPart)[]
): (Part | ActivityPart)[] {
  const merged: (Part | ActivityPart)[] = []
  let run: FileActivity[] = []
  const endRun = () => {
    if (run.length > 0) merged.push(mergeRun(run))
    run = []
  }
  for (const part of parts) {
    if (!isFileActivity(part)) {
      endRun()
      merged.push(part)
      continue
    }
    // A change of kind ends the run as another part does: read, read, edit, text, edit gives one
    // read of both, an edit, the text and an edit.
    if (run[0] && run[0].kind !== part.kind) endRun()
    run.push(part)
  }
  // The last run has no part after it that would end it.
  endRun()
  return merged
}

/** In halves: an agent may read thousands of files. Halves that are full stay as the run grows. */
function mergeRun(run: readonly FileActivity[]): FileActivity {
  if (run.length === 1) return run[0]!
  // The greatest power of two below the length, so neither half is empty: 5 files split into 4 and
  // 1, 8 into 4 and 4. When 5 grow to 6, the first 4 are the same parts, split the same way.
  const half = 2 ** Math.floor(Math.log2(run.length - 1))
  const first = mergeRun(run.slice(0, half))
  return keepSameMerge(first, mergeFilePartsOfSameKind(first, mergeRun(run.slice(half))))
}

const isFileActivity = (part: { readonly type: string }): part is FileActivity =>
  part.type === "file_tool_call"

/**
 * Takes id and kind from `previous`, so both have to be of one kind, with `previous` the earlier.
 * The result is done when both are, interrupted when one is, and failed when one has failed;
 * otherwise the later known success counts, so true followed by undefined stays true.
 */
export const mergeFilePartsOfSameKind = (
  previous: FileActivity,
  part: FileActivity
): FileActivity =>
  omitAbsent({
    ...previous,
    isDone: previous.isDone && part.isDone,
    isInterrupted: previous.isInterrupted || part.isInterrupted,
    success:
      previous.success === false || part.success === false
        ? false
        : (part.success ?? previous.success),
    confirmationStatus: mergeToolCallConfirmationStatus(
      previous.confirmationStatus,
      part.confirmationStatus
    ),
    operations: [...previous.operations, ...part.operations],
    ...mergeActivityTiming(previous, part),
    ...mergeActivityAdvisories(previous, part)
  })

/** While one of them waits for the user, both do. */
function mergeToolCallConfirmationStatus(
  first: ConfirmationStatus,
  second: ConfirmationStatus
): ConfirmationStatus {
  if (first === "pending" || second === "pending") return "pending"
  // Reached when neither is pending, so a denied call beside a waiting one shows as pending. One
  // denial then outweighs whatever the other says.
  return first === "denied" || second === "denied" ? "denied" : (second ?? first)
}

function mergeActivityAdvisories(
  first: ActivityAdvisories,
  second: ActivityAdvisories
): ActivityAdvisories {
  // Sets drop repeats and keep the order: the notes "A" and "A" give "A", while "A" and "B" give
  // two lines.
  const warnings = new Set([...(first.warnings ?? []), ...(second.warnings ?? [])])
  const notes = new Set([first.approvalNote, second.approvalNote].filter(Boolean))
  return {
    ...(warnings.size > 0 && { warnings: [...warnings] }),
    ...(notes.size > 0 && { approvalNote: [...notes].join("\n") })
  }
}
