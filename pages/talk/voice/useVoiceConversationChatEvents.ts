import { useContext, useEffect, useEffectEvent } from "react"
import type { AgentChatMessage } from "#shared/service/voiceRoom.ts"
import { VoiceConversationContext } from "./VoiceConversationContext.ts"

/** Hears what becomes of a voice conversation. Where nobody can talk, it hears nothing. */
export function useVoiceConversationChatEvents(onEvent: (event: AgentChatMessage) => void): void {
  const subscribe = useContext(VoiceConversationContext)?.subscribe
  const hear = useEffectEvent(onEvent)
  useEffect(() => subscribe?.((event) => hear(event)), [subscribe])
}
