import { useEffect } from "react"
import { useChat } from "../../../talk/conversation/index.ts"
import { useMoveToPreloadedCreatedChat } from "./useMoveToPreloadedCreatedChat.ts"

/** Stands on the page of a new chat. Once the service has made the chat, the page gets its address. */
export function MoveToCreatedChat() {
  const { chatId, productType } = useChat()
  const moveToCreatedChat = useMoveToPreloadedCreatedChat()
  useEffect(() => {
    if (chatId !== null) void moveToCreatedChat(productType, chatId)
  }, [chatId, moveToCreatedChat, productType])
  return null
}
