/*
 * Walks through the chunks of a message and makes one question of each call that still waits,
 * whether a callback asks for it or the call waits by itself. Both kinds end in the same item
 * shape. A callback brings its own offer to remember, while for a plain call the offer is decided
 * here. The shown parts serve only to count the calls queued behind.
 */
import type { ChatMessage, ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import {
  type MessagePart,
  getSupportedToolCallName,
  taskCallbackToToolCallDisplay,
  type ToolCallDisplay
} from "../../message-model/index.ts"
import { getIntegrationDisplayName, getToolCallDisplayName } from "../../steps/index.ts"
import {
  getPlainPendingCalls,
  isPendingConfirmation,
  type ConfirmationCallback
} from "./confirmationCallbacks.ts"
import type { PendingToolConfirmationItem } from "./ToolConfirmation.ts"

export interface ConfirmationPlace {
  /** What the message shows. */
  readonly parts: readonly MessagePart[]
  readonly locale: string
  /** The organization wants to be asked before every search of the web. */
  readonly webSearchConfirmationEnforced: boolean
}

/** What the message asks leave for, in its order. A call that two records ask for is one question. */
export function getPendingToolConfirmationItems(
  { contentChunks }: Pick<ChatMessage, "contentChunks">,
  place: ConfirmationPlace
): readonly PendingToolConfirmationItem[] {
  const chunks = contentChunks ?? []
  // Holds the chunk objects themselves. The lookup below works because getPlainPendingCalls
  // filters the list and returns the same objects, not copies.
  const plainCalls = new Set<ContentChunk>(getPlainPendingCalls(chunks))
  const seen = new Set<string>()
  return chunks.flatMap((chunk) => {
    const item = isPendingConfirmation(chunk)
      ? toCallbackItem(chunk, place)
      : chunk.type === "tool_call" && plainCalls.has(chunk)
        ? toToolCallItem(chunk, place)
        : null
    // The first record of a call wins and gives the item its id. A later callback for that call
    // gets the same answer in toCallbackResults.
    if (!item || seen.has(item.toolCall.id)) return []
    seen.add(item.toolCall.id)
    return [item]
  })
}

function toCallbackItem(
  callback: ConfirmationCallback,
  { parts, locale }: ConfirmationPlace
): PendingToolConfirmationItem {
  const { callbackId, input, remember } = callback
  // Without metadata the item has no permission identity, so a lasting permission given to it does
  // not spread to other calls.
  const { integrationId, functionName } = input.metadata ?? {}
  return {
    id: callbackId,
    toolCall: taskCallbackPartToToolCallDisplay(callback, locale),
    remember,
    permissionIdentity: input.metadata && { integrationId, functionName },
    queuedToolCallCount: countQueuedBehind(parts, input.taskCallId),
    supportsFollowUpMessage: true
  }
}

function toToolCallItem(
  toolCall: ChunkOf<"tool_call">,
  { parts, locale, webSearchConfirmationEnforced }: ConfirmationPlace
): PendingToolConfirmationItem {
  const { id, name, integration } = toolCall
  // A call without an integration gets no lasting offer, and neither does a web search while the
  // organization insists on being asked.
  const canRemember = integration && !isAlwaysAllowBlocked(name, webSearchConfirmationEnforced)
  return {
    id,
    toolCall: toolCallChunkToDisplay(toolCall, locale),
    ...(canRemember && { remember: { allowedScopes: ["user"], defaultScope: "user" } }),
    ...(integration && {
      permissionIdentity: { functionName: name, integrationId: integration.id }
    }),
    queuedToolCallCount: countQueuedBehind(parts, id),
    supportsFollowUpMessage: false
  }
}

/**
 * The status is set last, so the callback's own result wins over what the conversion put there.
 */
export const taskCallbackPartToToolCallDisplay = (
  { input, result }: ConfirmationCallback,
  locale: string
): ToolCallDisplay => ({ ...taskCallbackToToolCallDisplay(input, locale), status: result.status })

function toolCallChunkToDisplay(
  { id, name, icon, integration, publicArguments, confirmationStatus }: ChunkOf<"tool_call">,
  locale: string
): ToolCallDisplay {
  // Without an integration both names stay undefined, and the display shows no integration.
  const { name: integrationName, displayName } = integration ?? {}
  return {
    id,
    name,
    displayName: getToolCallDisplayName(name, integrationName),
    icon,
    integrationName:
      integrationName && getIntegrationDisplayName({ displayName, integrationName, locale }),
    arguments: publicArguments ?? null,
    status: confirmationStatus ?? "pending"
  }
}

const isAlwaysAllowBlocked = (toolName: string, webSearchConfirmationEnforced: boolean): boolean =>
  webSearchConfirmationEnforced && getSupportedToolCallName(toolName) === "web_search"

/**
 * Counts the calls after this one among those the message shows as waiting. Of three, the first
 * gives 3 - 0 - 1 = 2 and the last 0; a call that is not among them also gives 0.
 */
function countQueuedBehind(parts: readonly MessagePart[], toolCallId: string): number {
  const waiting = parts.flatMap((part) =>
    part.type === "tool_call_confirmation_step" ? part.toolCalls : []
  )
  const place = waiting.findIndex(({ id }) => id === toolCallId)
  return place === -1 ? 0 : waiting.length - place - 1
}
