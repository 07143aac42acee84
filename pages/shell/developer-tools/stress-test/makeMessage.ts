/*
 * Fills in a whole chat message from the few fields that the simulation varies, with fixed neutral
 * values for the rest and a fresh random id.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"

/** A message that no service knows. */
export const makeMessage = ({
  text,
  ...message
}: Pick<ChatMessage, "turn" | "role" | "generationStatus"> & {
  /**
   * Taken out of the rest below, since a message carries its text as content and not under this
   * name.
   */
  readonly text: string
}): ChatMessage => ({
  ...message,
  ...makeContent(text),
  id: crypto.randomUUID(),
  version: 1,
  versionCount: 1,
  prevVersion: null,
  nextVersion: null,
  chatId: "stress test",
  parentId: null,
  parentVersion: null,
  status: "active",
  createdAt: new Date(),
  createdById: null,
  files: [],
  model: null,
  agentId: null,
  agentsApiAgentId: null,
  reaction: "neutral",
  moderationCategory: null,
  memories: null,
  references: null,
  visibility: "private",
  isAcceleratedAnswer: false,
  followups: [],
  quotedContent: null
})

/**
 * Both fields hold the same text and must change together, so a streamed answer gets them from
 * here at every step.
 */
export const makeContent = (text: string): Pick<ChatMessage, "content" | "contentChunks"> => ({
  content: text,
  contentChunks: [{ type: "text", text }]
})
