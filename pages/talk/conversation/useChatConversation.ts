/*
 * Ties React components to conversations that live outside them: one hook finds the conversation
 * for a place, the other marks it as shown, reconnects on wake and renders its state.
 */
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from "react"
import { browserWakeSignal } from "../../base/wake/index.ts"
import type { ChatConversation, ConversationState } from "./ChatConversation.ts"
import {
  getChatConversation,
  getChatPlaceKey,
  onPlaceTaken,
  reconnectConversations,
  showChatConversation,
  type ChatPlace
} from "./chatConversations.ts"

/** A new chat stays the same conversation when it is made and its address changes. */
export function useConversationAt(place: ChatPlace): ChatConversation {
  const key = getChatPlaceKey(place)
  const [shown, setShown] = useState(() => ({ key, conversation: getChatConversation(place) }))
  // An effect event sees the latest `place` and `key`, so the subscription below can be made once
  // and still follow the current address.
  const follow = useEffectEvent(() => setShown({ key, conversation: getChatConversation(place) }))
  useEffect(() => onPlaceTaken(follow), [])
  if (shown.key === key) return shown.conversation
  const conversation = getChatConversation(place)
  // Setting state during render makes React render again before it paints, so the former
  // conversation never shows under the new key.
  setShown({ key, conversation })
  return conversation
}

/** The conversation counts as shown from now on. */
export function useChatConversation(conversation: ChatConversation): ConversationState {
  useEffect(() => showChatConversation(conversation), [conversation])
  useEffect(() => browserWakeSignal(reconnectConversations), [])
  return useSyncExternalStore(conversation.subscribe, conversation.getState)
}
