/*
 * Turns the content chunks of an agent's message into the parts that are drawn. Chunks first
 * become transcript parts, in which updates of one activity are folded together and neighbouring
 * files merged. Narration then gathers activities into groups of steps and decides for each text
 * whether it joins them, stands as an answer or is left out. At the end an empty group may be
 * added, or the last group told which callback it waits for. Caches shared by the whole module
 * keep parts and steps the same from one reading to the next.
 */
import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import { isClientCustomElement } from "../../../parts/markdown/index.ts"
import { createKeepSame } from "../../../talk/message-model/index.ts"
import {
  activityPartToHarnessStep,
  getTurnTextRole,
  mergeWaitSteps,
  type ActivityPart,
  type HarnessStep,
  type TurnPartKind,
  type TurnTextRole
} from "../../../talk/steps/index.ts"
import {
  consolidateActivityUpdates,
  isCodeActivityPart,
  mergeAdjacentFileParts,
  toHookActivity,
  toProcessStartActivity,
  toSubagentSpawnActivity,
  toSubagentTaskActivity,
  toToolCallActivity
} from "./activities.ts"
import type {
  CodeMessagePart,
  CodeTextPart,
  HarnessStepsPart,
  RenderComponentPart
} from "./displayParts.ts"
import { getMcpAppRawToolCallById, toMcpAppParts, type LocalMcpAppSupport } from "./mcpApps.ts"
import { readDenialReason } from "./readDenialReason.ts"
import { getEffectKind, isRecognisedTodoToolCall } from "./todoLists.ts"

/**
 * Activities still stand alone at this stage; groups of steps come into being only in narrate.
 */
type TranscriptPart = Exclude<CodeMessagePart, HarnessStepsPart> | ActivityPart

/** A part while its message is read: the last group still takes steps. */
type GrowingPart =
  | Exclude<TranscriptPart, ActivityPart>
  | (HarnessStepsPart & { readonly steps: HarnessStep[] })

const keepSamePart = createKeepSame()

export interface ConversionInput {
  readonly contentChunks: readonly ContentChunk[]
  readonly localMcpApps: LocalMcpAppSupport
  readonly isGenerating: boolean
  readonly messageId: string
}

/** What an agent's message shows, in the order in which it is read. */
export function toCodeAssistantMessageParts(input: ConversionInput): readonly CodeMessagePart[] {
  const { isGenerating, messageId } = input
  // Updates are folded before files are merged: an update that stood between two files goes to the
  // place of its first chunk, and the files become neighbours.
  const parts = mergeAdjacentFileParts(consolidateActivityUpdates(toTranscriptParts(input)))
  const narrated = narrate(parts, isGenerating)
  // At most one of these two passes acts: the empty group needs that no callback is pending, the
  // name needs one that is. A group is then kept by its first step, which stays the same while
  // later steps are added; an empty group has no such step and is made anew.
  return attachPendingCallbackNamesToHarnessStepsParts(
    appendOptimisticHarnessStepsPart(narrated, { isActive: isGenerating, messageId })
  ).map((part) =>
    part.type === "harness_steps" && part.steps[0] ? keepSamePart(part.steps[0], part) : part
  )
}

function toTranscriptParts({
  contentChunks,
  localMcpApps,
  isGenerating
}: ConversionInput): TranscriptPart[] {
  const appCalls = getMcpAppRawToolCallById(contentChunks, localMcpApps)
  // Once the message no longer generates, work without an end counts as over, so that nothing
  // seems to run for ever.
  const terminalOptions = { treatActivitiesAsTerminal: !isGenerating }
  const parts: TranscriptPart[] = []
  // The index becomes part of the ids, as in "text:3". They hold as long as chunks are only added
  // at the end; one put in earlier would shift all ids after it.
  for (const [index, chunk] of contentChunks.entries()) {
    if (chunk.type === "text") parts.push(...toTextParts(contentChunks, index, chunk))
    else if (chunk.type === "mcp_app_resource") {
      parts.push(...toMcpAppParts(chunk, appCalls, terminalOptions))
    } else if (chunk.type === "custom_element") {
      parts.push(...toCodeRenderComponentPart(chunk, `component:${index}`))
    } else {
      const part = toWork(chunk)
      if (part) parts.push(part)
    }
  }
  return parts
}

/** Nothing for what is shown elsewhere, and for what this version does not know. */
function toWork(chunk: ContentChunk): TranscriptPart | undefined {
  switch (chunk.type) {
    case "task_callback":
      // Since an allowed wish leaves no part behind, the work before and after it falls into one
      // group. A denied or pending one stays and parts them.
      return isAllowedWish(chunk) ? undefined : chunk
    case "tool_call":
      return isRecognisedTodoToolCall(chunk, getEffectKind(chunk))
        ? undefined
        : toToolCallActivity(chunk)
    case "subagent_task":
      return chunk.agentName === undefined
        ? toSubagentTaskActivity(chunk)
        : toSubagentSpawnActivity(chunk)
    case "process_start":
      return toProcessStartActivity(chunk)
    case "compaction":
      return chunk
    case "hook":
      return toHookActivity(chunk)
    default:
      return undefined
  }
}

/**
 * Plain text gives one part and so does the first piece of a thought, while its later pieces give
 * none. If chunks 2, 3 and 4 share a contextId, chunk 2 gives "reasoning:2" with all three texts
 * and the endTime of chunk 4.
 */
function toTextParts(
  chunks: readonly ContentChunk[],
  index: number,
  chunk: ChunkOf<"text">
): readonly TranscriptPart[] {
  if (!asThought(chunk)) {
    return [keepSamePart(chunk, { type: "text", id: `text:${index}`, text: chunk.text })]
  }
  // Thoughts come in pieces: the first one stands for those that follow it.
  if (isSameThought(chunk, asThought(chunks[index - 1]))) return []
  let last = chunk
  let content = chunk.text
  // No bound is needed: past the last chunk asThought gets undefined and the loop breaks.
  for (let place = index + 1; ; place += 1) {
    const next = asThought(chunks[place])
    if (!next || !isSameThought(chunk, next)) break
    content += next.text
    last = next
  }
  const thought: ActivityPart = {
    type: "reasoning",
    id: `reasoning:${index}`,
    content,
    startTime: chunk._context?.startTime,
    endTime: last._context?.endTime
  }
  return [keepSamePart(chunk, thought)]
}

/** Whoever allows a step has nothing to read there: it goes on among the others. */
const isAllowedWish = (callback: ChunkOf<"task_callback">): boolean =>
  wishes.has(callback.callbackName) &&
  callback.result.status !== "pending" &&
  readDenialReason(callback) === undefined

/**
 * Other callbacks, such as ask_user_question, stay in the transcript whatever their result.
 */
const wishes: ReadonlySet<string> = new Set(["ask_user_permission", "ask_user_confirmation"])

const asThought = (chunk: ContentChunk | undefined): ChunkOf<"text"> | undefined =>
  chunk?.type === "text" && chunk._context?.type === "reasoning" ? chunk : undefined

/**
 * Without the check for undefined, two pieces that both lack a contextId would count as one
 * thought.
 */
const isSameThought = (first: ChunkOf<"text">, second: ChunkOf<"text"> | undefined): boolean =>
  first._context?.contextId !== undefined &&
  first._context.contextId === second?._context?.contextId

/** An element of another kind, or one that no schema lets pass, is not shown. */
export function toCodeRenderComponentPart(
  { element, display, isPassiveNotice = false }: ChunkOf<"custom_element">,
  id: string
): readonly RenderComponentPart[] {
  // Widened to unknown so that the guard judges the element by its real shape and not by its
  // declared type.
  const known: unknown = element
  if (!isClientCustomElement(known) || known.type !== "render_component") return []
  const { component } = known.attributes
  const isExperimental = element.isExperimental === true
  return [{ type: "render_component", id, component, display, isPassiveNotice, isExperimental }]
}

/** What the agent says between its steps goes among them; what it says in the end is the answer. */
function narrate(
  parts: readonly TranscriptPart[],
  isGenerating: boolean
): readonly CodeMessagePart[] {
  // Worked out for all parts beforehand, because the role of a text depends on what stands around
  // it and not on the text alone.
  const kinds = parts.map(kindOf)
  const narrated: GrowingPart[] = []
  for (const [index, part] of parts.entries()) {
    if (part.type === "text") {
      const role = getTurnTextRole(kinds, index, part.text, isGenerating)
      appendNarratedText(narrated, part, role)
    } else if (isCodeActivityPart(part)) {
      appendHarnessStep(narrated, `${part.id}:harness`, toHarnessStep(part, !isGenerating))
    } else narrated.push(part)
  }
  return narrated
}

function kindOf(part: TranscriptPart): TurnPartKind {
  if (part.type === "text") return "text"
  // Must come before the test for activities: a thought is one too, and would otherwise count as a
  // step.
  if (part.type === "reasoning" || part.type === "compaction") return "neutral"
  return isCodeActivityPart(part) ? "steps" : "other"
}

/**
 * One map for each state, since the same part gives another step once the message has ended. With
 * a single map, a step cached as running would come back after the end. Being weak, the maps let
 * go of parts that nothing else holds.
 */
const runningSteps = new WeakMap<ActivityPart, HarnessStep>()
const endedSteps = new WeakMap<ActivityPart, HarnessStep>()

/** The same activity gives the same step, so that its row is not drawn again. */
function toHarnessStep(part: ActivityPart, treatActivitiesAsTerminal: boolean): HarnessStep {
  const known = treatActivitiesAsTerminal ? endedSteps : runningSteps
  const step = known.get(part) ?? activityPartToHarnessStep(part, { treatActivitiesAsTerminal })
  known.set(part, step)
  return step
}

/**
 * A role other than answer or commentary drops the text, as does commentary that is blank. An
 * answer is added even when blank.
 */
export function appendNarratedText(
  parts: GrowingPart[],
  part: CodeTextPart,
  role: TurnTextRole
): void {
  if (role === "answer") parts.push(part)
  if (role !== "commentary" || part.text.trim() === "") return
  const { id, text: content } = part
  const step: HarnessStep = { kind: "commentary", id, content, state: "done" }
  appendHarnessStep(parts, `${id}:harness`, keepSamePart(part, step))
}

/** Adds to the group at the end, or begins one there. */
export function appendHarnessStep(
  parts: GrowingPart[],
  newGroupId: string,
  step: HarnessStep
): void {
  // Only the very last part can take the step. Any text, callback or component after a group
  // closes it, and the next step begins a new one under newGroupId.
  const group = parts.at(-1)
  if (group?.type !== "harness_steps") {
    parts.push({ type: "harness_steps", id: newGroupId, steps: [step] })
    return
  }
  const last = group.steps.at(-1)
  // Waits of the same mode that follow each other become one step, which takes the place of the
  // last; waits of different modes stay apart.
  if (last?.kind === "wait" && step.kind === "wait" && last.mode === step.mode) {
    group.steps[group.steps.length - 1] = mergeWaitSteps(last, step)
  } else group.steps.push(step)
}

/** Shows that the agent goes on, once the user has answered and before there is more to show. */
export function appendOptimisticHarnessStepsPart(
  parts: readonly CodeMessagePart[],
  { isActive, messageId }: { readonly isActive: boolean; readonly messageId: string }
): readonly CodeMessagePart[] {
  // A canceled callback at the end is enough while the message generates, but one pending callback
  // anywhere before it prevents the group.
  const goesOn =
    isActive && parts.at(-1)?.type === "task_callback" && !parts.some(isPendingCallback)
  const ahead = { type: "harness_steps" as const, id: `${messageId}:harness:optimistic`, steps: [] }
  return goesOn ? [...parts, ahead] : parts
}

/** The last group says what its work waits for. */
export function attachPendingCallbackNamesToHarnessStepsParts(
  parts: readonly CodeMessagePart[]
): readonly CodeMessagePart[] {
  // Only callbacks after the last group count. For group, text, group, pending callback, place is
  // 2 and that group gets the name; without a group the parts come back as they are.
  const place = parts.findLastIndex(({ type }) => type === "harness_steps")
  const callback = place < 0 ? undefined : parts.slice(place).find(isPendingCallback)
  return callback
    ? parts.with(place, {
        ...(parts[place] as HarnessStepsPart),
        pendingCallbackName: callback.callbackName
      })
    : parts
}

const isPendingCallback = (part: CodeMessagePart): part is ChunkOf<"task_callback"> =>
  part.type === "task_callback" && part.result.status === "pending"
