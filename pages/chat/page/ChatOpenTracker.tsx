/*
 * Sends one open-chat event on mount and another whenever the chat id changes, and draws nothing.
 */
import { useEffect } from "react"
import { TrackingEventName } from "#shared/telemetry/index.ts"
import { track } from "../../telemetry/index.ts"

export function ChatOpenTracker({ chatId }: { readonly chatId: string }) {
  useEffect(() => {
    track(TrackingEventName.OPEN_CHAT, { new_chat_id: chatId })
  }, [chatId])
  return null
}
