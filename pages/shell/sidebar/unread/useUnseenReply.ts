import { useCallback, useEffect, useState } from "react"
import { chatAppStore, useStore } from "../../../parts/chat-lists/index.ts"

/**
 * The open chat, from when an answer in it has ended while the user was in another program until they
 * are back. The service takes what the page has read for seen.
 */
export function useUnseenReply(
  openChatId: string | null
): readonly [chatId: string | null, see: () => void] {
  const [unseen, setUnseen] = useState<string | null>(null)
  const see = useCallback(() => setUnseen(null), [])
  const isBeingWritten = useStore(
    ({ isGeneratingByChatId }) => openChatId !== null && openChatId in isGeneratingByChatId
  )
  useEffect(() => {
    if (!isBeingWritten || openChatId === null) return undefined
    return () => {
      const hasEnded = !(openChatId in chatAppStore.getState().isGeneratingByChatId)
      if (hasEnded && !document.hasFocus()) setUnseen(openChatId)
    }
  }, [isBeingWritten, openChatId])
  useEffect(() => {
    window.addEventListener("focus", see)
    return () => window.removeEventListener("focus", see)
  }, [see])
  return [unseen === openChatId ? unseen : null, see]
}
