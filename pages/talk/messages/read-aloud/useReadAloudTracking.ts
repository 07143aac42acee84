import { useEffect } from "react"
import { track } from "../../../base/telemetry/index.ts"
import { pageReadAloud } from "./pageReadAloud.ts"

/** Records how answers are listened to, as long as the caller is there. */
export function useReadAloudTracking(): void {
  useEffect(() => pageReadAloud.handleStatusTransition(track), [])
}

/** Nobody can silence an answer of a chat that is no longer shown. */
export function useReadingEndsWithChat(chatId: string | null): void {
  useEffect(() => {
    if (pageReadAloud.getState()?.message.chatId !== chatId) pageReadAloud.stop()
  }, [chatId])
  useEffect(() => () => pageReadAloud.stop(), [])
}
