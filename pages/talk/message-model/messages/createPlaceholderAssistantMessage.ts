/*
 * Builds an assistant message below a given parent, which lends it the chat, turn, visibility and
 * the parent's id and version; the rest is fixed, null or empty.
 */
import type { ChatMessage, GenerationStatus } from "#shared/records/chat/index.ts"

/** No message of the service has it. */
export const PLACEHOLDER_ASSISTANT_MESSAGE_ID = "placeholder:assistant"

/** What stands for an answer until the service has sent its first words. */
export function createPlaceholderAssistantMessage(
  parent: ChatMessage,
  {
    agentId = null,
    agentsApiAgentId = null
  }: { readonly agentId?: string | null; readonly agentsApiAgentId?: string | null },
  generationStatus: GenerationStatus = "in-progress"
): ChatMessage {
  // The id is the same constant on each call, so two of these can't be told apart by it. createdAt
  // is read anew each time, so calls with equal arguments still give differing objects.
  return {
    id: PLACEHOLDER_ASSISTANT_MESSAGE_ID,
    version: 0,
    versionCount: 1,
    prevVersion: null,
    nextVersion: null,
    chatId: parent.chatId,
    parentId: parent.id,
    parentVersion: parent.version,
    turn: parent.turn,
    role: "assistant",
    status: "active",
    generationStatus,
    createdAt: new Date(),
    createdById: null,
    content: null,
    contentChunks: null,
    files: [],
    model: null,
    agentId,
    agentsApiAgentId,
    reaction: "neutral",
    moderationCategory: null,
    memories: null,
    references: null,
    visibility: parent.visibility,
    isAcceleratedAnswer: false,
    followups: [],
    quotedContent: null
  }
}
