/*
 * Subscribes to the data messages of the current room and passes on those that carry a valid chat
 * event under the agent's topic. The bytes are decoded as text, parsed as JSON and checked against
 * the schema; what fails there is dropped without an error.
 */
import { useEffect, useEffectEvent } from "react"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import {
  AGENT_CHAT_TOPIC,
  agentChatMessageSchema,
  type AgentChatMessage
} from "#shared/service/voiceRoom.ts"
import { useVoiceConversationState } from "../VoiceConversationContext.ts"

export interface AgentChatEventsOptions {
  readonly onChatEvent: (event: AgentChatMessage) => void
}

/** Hears what the agent in the room tells, beside what it says. */
export function useListenToAgentChatEvents({ onChatEvent }: AgentChatEventsOptions): void {
  const room = useVoiceConversationState()?.room
  // Calls the newest `onChatEvent` without being a dependency, so a new callback doesn't subscribe
  // anew.
  const hear = useEffectEvent((payload: Uint8Array) => {
    const event = readAgentChatEvent(payload)
    if (event) onChatEvent(event)
  })
  useEffect(
    () =>
      room?.onData(({ topic, payload }) => {
        if (topic === AGENT_CHAT_TOPIC) hear(payload)
      }),
    [room]
  )
}

/** Null for what a newer agent may tell. */
function readAgentChatEvent(payload: Uint8Array): AgentChatMessage | null {
  const told = parseJson(new TextDecoder().decode(payload))
  return agentChatMessageSchema.safeParse(told).data ?? null
}
