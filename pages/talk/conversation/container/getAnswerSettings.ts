import type { ChatMessage, ChatRecord } from "#shared/records/chat/index.ts"
import type { AnswerSettings } from "../sending/SubmitPayload.ts"

/** Another answer is made with what the chat has switched on, by whoever has written the first. */
export const getAnswerSettings = (
  chat: ChatRecord | undefined,
  { agentId, agentsApiAgentId }: Pick<ChatMessage, "agentId" | "agentsApiAgentId">
): AnswerSettings => ({
  agentId,
  agentsApiAgentId,
  features: chat?.features ?? [],
  integrations: chat?.integrations ?? [],
  libraries: chat?.libraries ?? []
})
