import { useMemo } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { readAppCalls } from "./AppCall.ts"
import { AppCalls } from "./AppCalls.tsx"
import { useAppTools } from "./useAppTools.ts"

export interface PendingAppCallsProps {
  readonly message: ChatMessage
}

/** Runs what an answer wants of apps, with the user's leave, and goes on with the answer. */
export function PendingAppCalls({ message }: PendingAppCallsProps) {
  const api = useAppTools()
  const calls = useMemo(() => readAppCalls(message), [message])
  // What is still being written may call for more, and the answer goes on with all of it together.
  const isWaiting = calls.length > 0 && message.generationStatus === "success"
  const id = JSON.stringify(calls.map(({ runId }) => runId))
  return isWaiting && <AppCalls key={id} id={id} api={api} message={message} calls={calls} />
}
