/*
 * Hands one `VoiceConversation` down the tree and redraws components when its state changes.
 */
import { createContext, useContext, useSyncExternalStore } from "react"
import type { VoiceConversation, VoiceConversationState } from "./VoiceConversation.ts"

export const VoiceConversationContext = createContext<VoiceConversation | null>(null)

export function useVoiceConversation(): VoiceConversation {
  const conversation = useContext(VoiceConversationContext)
  if (!conversation) throw new Error("Nobody can talk around this component")
  return conversation
}

/** Null while nobody talks. */
export function useVoiceConversationState(): VoiceConversationState | null {
  // Both are fields bound to the instance, so they work detached. `getState` returns the same
  // object until a change, as `useSyncExternalStore` needs.
  const { onStateChange, getState } = useVoiceConversation()
  return useSyncExternalStore(onStateChange, getState)
}
