/*
 * Turns the messages of a session into the items of its thread: one for each message of the user
 * or the assistant, none for other roles. A message for the awaited answer is added first, so it
 * takes the same path as the real ones. Each message then gets its key and goes to the converter
 * for its role. What the converters give passes through one shared keepSameItem, with the message
 * object as its source.
 */
import { createKeepSame } from "../../../talk/message-model/index.ts"
import type { SessionWork } from "../../../talk/steps/index.ts"
import {
  getMessageReconciliationKey,
  isTerminalSessionStatus,
  getTextFromContentChunks
} from "../../session-records/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import { buildOptimisticAssistantMessage, type SessionStatus } from "./awaitedReply.ts"
import type { AssistantMessageContent } from "./displayParts.ts"
import { getAssistantMessageContent } from "./getAssistantMessageContent.ts"
import type { QuietLoopRuns } from "./loopRuns.ts"
import type { LocalMcpAppSupport } from "./mcpApps.ts"

/** What the thread of a session lists. */
export type ThreadItem = UserMessageItem | AssistantMessageItem | QuietLoopRuns

interface ItemBase {
  /** Stays the same from the moment at which the message shows. */
  readonly key: string
  readonly id: string
  readonly turn: number
  readonly message: SessionMessage
}

export interface UserMessageItem
  extends ItemBase, Pick<SessionMessage, "origin" | "createdAt" | "deliveryStatus"> {
  readonly type: "user-message"
  readonly text: string
}

export interface AssistantMessageItem
  extends
    ItemBase,
    AssistantMessageContent,
    Pick<SessionMessage, "turnError" | "turnHookStop" | "forkEntryId"> {
  readonly type: "assistant-message"
  readonly isGenerating: boolean
}

export interface ThreadInputs extends SessionWork {
  readonly localMcpApps: LocalMcpAppSupport
}

/** The messages, with one that stands for the answer while it is awaited. */
export function buildThreadMessages(
  messages: readonly SessionMessage[],
  sessionStatus: SessionStatus
): readonly SessionMessage[] {
  const awaited = buildOptimisticAssistantMessage(messages, sessionStatus)
  // With nothing awaited, the given array itself comes back and not a copy; otherwise the awaited
  // message stands last in a new one.
  return awaited ? [...messages, awaited] : messages
}

const noWork: ThreadInputs = {
  localMcpApps: "unsupported",
  backgroundProcesses: [],
  subagents: []
}
const keepSameItem = createKeepSame()

/** A message that has not changed gives the same item. */
export function buildThreadItems(
  messages: readonly SessionMessage[],
  sessionStatus: SessionStatus,
  inputs: ThreadInputs = noWork
): readonly (UserMessageItem | AssistantMessageItem)[] {
  // The session outranks the message: one still marked as generating when its session has ended
  // gives isGenerating false.
  const hasEnded = isTerminalSessionStatus(sessionStatus)
  const toItems = (
    message: SessionMessage
  ): readonly (UserMessageItem | AssistantMessageItem)[] => {
    const { id, turn, role, status } = message
    const base = { key: getMessageReconciliationKey(message), id, turn, message }
    if (role === "user") return [keepSameItem(message, toUserItem(message, base))]
    if (role !== "assistant") return []
    const isGenerating = status === "generating" && !hasEnded
    // The item is built in full before keepSameItem sees it, so what the helper saves is a new
    // identity and not the conversion.
    return [keepSameItem(message, toAssistantItem(message, base, { ...inputs, isGenerating }))]
  }
  return buildThreadMessages(messages, sessionStatus).flatMap(toItems)
}

function toUserItem(message: SessionMessage, base: ItemBase): UserMessageItem {
  const { contentChunks, origin, createdAt, deliveryStatus } = message
  // Fields without a value are left out, not set to undefined. createdAt is compared with
  // undefined, so 0 would still be carried over; origin and deliveryStatus must be truthy.
  return {
    ...base,
    type: "user-message",
    text: getTextFromContentChunks(contentChunks),
    ...(origin && { origin }),
    ...(createdAt !== undefined && { createdAt }),
    ...(deliveryStatus && { deliveryStatus })
  }
}

function toAssistantItem(
  message: SessionMessage,
  base: ItemBase,
  inputs: ThreadInputs & { readonly isGenerating: boolean }
): AssistantMessageItem {
  const { turnError, turnHookStop, forkEntryId } = message
  // isGenerating goes to the parts as well as to the item, so that both agree on whether the work
  // still runs.
  const { parts, todoLists } = getAssistantMessageContent(message, inputs)
  return {
    ...base,
    type: "assistant-message",
    isGenerating: inputs.isGenerating,
    parts,
    todoLists,
    ...(turnError && { turnError }),
    ...(turnHookStop && { turnHookStop }),
    ...(forkEntryId !== undefined && { forkEntryId })
  }
}
