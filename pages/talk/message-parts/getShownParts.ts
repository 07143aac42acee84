/*
 * Turns the raw chunks of one answer into the list of parts to draw. Chunks become message parts,
 * which are narrated, given an optimistic part for working steps, rid of settled confirmations and
 * joined with their neighbours. Keys, activity and pending callbacks come last, because they
 * depend on places in that finished list.
 */
import type { ContentChunk, GenerationStatus } from "#shared/records/chat/index.ts"
import {
  joinNeighbours,
  processAssistantMessageChunks,
  appendOptimisticWorkingStepsPart,
  getActiveHarnessWorkingStepIndex,
  interruptAbandonedCalls,
  narrateWorkingStepParts,
  type MessagePart
} from "../message-model/index.ts"
import type { PartProps } from "./parts/PartProps.ts"

export interface ShownPart extends PartProps<MessagePart["type"]> {
  /** Stays with the part while the answer grows around it. */
  readonly key: string
}

/** What an answer shows by now, and which of it is still under way. */
export function getShownParts({
  contentChunks,
  generationStatus,
  locale,
  isGenerating,
  isLastMessage,
  isReadOnly = false
}: {
  readonly contentChunks: readonly ContentChunk[]
  readonly generationStatus: GenerationStatus
  readonly locale: string
  /** This answer is on its way. */
  readonly isGenerating: boolean
  readonly isLastMessage: boolean
  readonly isReadOnly?: boolean | undefined
}): readonly ShownPart[] {
  const isCutShort = generationStatus === "canceled" || generationStatus === "error"
  const messageParts = processAssistantMessageChunks({
    contentChunks: interruptAbandonedCalls(contentChunks, isCutShort),
    locale
  })
  const narratedParts = narrateWorkingStepParts(messageParts, isGenerating)
  // Filtering comes before joining, so that groups of steps with only a settled confirmation
  // between them are neighbours by the time they are joined.
  const parts = joinNeighbours(
    appendOptimisticWorkingStepsPart(narratedParts, { isActive: isGenerating }).filter(
      (part) => !isSettledSilently(part)
    )
  )
  // This is -1 when there are no steps, and then no index below matches it.
  const lastSteps = parts.findLastIndex(({ type }) => type === "working_step")
  const activeSteps = getActiveHarnessWorkingStepIndex({
    isGenerating,
    isLastMessage,
    lastHarnessWorkingStepIndex: lastSteps,
    messageParts,
    renderedMessageParts: parts
  })
  // Counts the parts of each type, so "working_step:1" is the second of its type and keeps that
  // key when parts of other types come before it.
  const counts = new Map<string, number>()
  const shownParts = parts.map((part, index) => {
    const place = counts.get(part.type) ?? 0
    counts.set(part.type, place + 1)
    return {
      part,
      key: part.type === "text" ? part.id : `${part.type}:${place}`,
      isActive:
        part.type === "working_step"
          ? index === activeSteps
          : isGenerating && index === parts.length - 1,
      pendingCallbackName:
        isLastMessage && index === lastSteps
          ? findPendingCallbackName(parts.slice(index))
          : undefined
    }
  })
  // Open questions go only after the mapping: until then they still count as the last part, and
  // the steps before them still learn which callback is pending.
  const hasCard = isLastMessage && !isReadOnly
  return hasCard ? shownParts.filter(({ part }) => !isOpenQuestion(part)) : shownParts
}

const confirmations: ReadonlySet<string> = new Set([
  "ask_user_confirmation",
  "ask_user_permission",
  "await_desktop_approval",
  "client_tool_call"
])

/** The steps around it tell what came of it, in one group. */
const isSettledSilently = (part: MessagePart): boolean =>
  part.type === "task_callback" &&
  part.result.status !== "pending" &&
  confirmations.has(part.callbackName)

/** It stands on its card above the composer until it is answered. */
const isOpenQuestion = (part: MessagePart): boolean =>
  part.type === "task_callback" &&
  part.result.status === "pending" &&
  part.callbackName === "ask_user_question"

/**
 * The first callback still pending wins; a confirmation step counts only when there is none.
 */
function findPendingCallbackName(parts: readonly MessagePart[]): string | undefined {
  const callback = parts
    .filter((part) => part.type === "task_callback")
    .find(({ result }) => result.status === "pending")
  if (callback) return callback.callbackName
  const isConfirming = parts.some(({ type }) => type === "tool_call_confirmation_step")
  return isConfirming ? "ask_user_confirmation" : undefined
}
