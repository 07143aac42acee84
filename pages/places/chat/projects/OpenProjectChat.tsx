import { useEffect } from "react"
import type { ProductType } from "#shared/records/chat/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { useVoiceConversationState } from "../../../talk/voice/index.ts"
import { useOpenProjectChat } from "./useOpenProjectChat.ts"

interface OpenProjectChatProps {
  readonly projectId: string
  readonly productType: ProductType
}

/** Leads from the project's page to a chat that was begun there. Who talks stays until the end: leaving is one. */
export function OpenProjectChat({ projectId, productType }: OpenProjectChatProps) {
  const { chatId } = useChat()
  const isTalking = useVoiceConversationState() !== null
  const openChat = useOpenProjectChat(projectId, productType)
  useEffect(() => {
    if (chatId !== null && !isTalking) openChat(chatId)
  }, [chatId, isTalking, openChat])
  return null
}
