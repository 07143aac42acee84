/*
 * Reports an opened chat when it mounts and whenever the id changes, and draws nothing.
 */
import { useEffect } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { track } from "../../../base/telemetry/index.ts"

export function ChatOpenTracker({ chatId }: { readonly chatId: string }) {
  useEffect(() => {
    track(TrackingEventName.OPEN_CHAT, { new_chat_id: chatId })
  }, [chatId])
  return null
}
