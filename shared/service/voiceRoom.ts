import { z } from "zod"
import { messageKeySchema } from "../records/chat/ChatMessage.ts"

/** Below the service's address. */
export const VOICE_ROOM_PATH = "/voice-room"

/** Under which the agent in a room tells how the conversation goes. */
export const AGENT_CHAT_TOPIC = "agent_chat"

/** By the agent, as JSON. */
export const agentChatMessageSchema = z.discriminatedUnion("type", [
  /** What the person is saying, as far as the agent has understood. */
  z.object({ type: z.literal("heard"), text: z.string() }),
  /** It stands in the chat now. The agent speaks this answer to it, while it is written there. */
  z.object({ type: z.literal("answer"), chatId: z.string(), answer: messageKeySchema })
])
export type AgentChatMessage = z.infer<typeof agentChatMessageSchema>
