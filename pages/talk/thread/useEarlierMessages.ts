import { useEffect, useMemo, useState } from "react"
import { useChatMessagesCache } from "../chat-data/index.ts"
import type { EarlierHistory } from "../scroll/index.ts"

/** After a failure the service is asked again this much later, without anybody's help. */
const askAgainMs = 8000

export interface EarlierMessages {
  readonly history: Extract<EarlierHistory, { status: "available" }>
  readonly hasFailed: boolean
}

/** The way to a chat's older messages; null when all are loaded. */
export function useEarlierMessages(
  chatId: string | null,
  hasOlder: boolean
): EarlierMessages | null {
  const cache = useChatMessagesCache()
  const [failedChat, setFailedChat] = useState<string | null>(null)
  const history = useMemo(() => {
    if (chatId === null || !hasOlder) return null
    const load = async (): Promise<void> => {
      try {
        await cache.loadOlder({ chatId })
        setFailedChat(null)
      } catch {
        setFailedChat(chatId)
      }
    }
    return { status: "available", loadWithinScreen: true, load } as const
  }, [cache, chatId, hasOlder])
  const hasFailed = history !== null && failedChat === chatId
  useEffect(() => {
    const timer = hasFailed ? setInterval(() => void history.load(), askAgainMs) : undefined
    return () => clearInterval(timer)
  }, [hasFailed, history])
  return history && { history, hasFailed }
}
