import { useEffect, useRef, useState } from "react"
import type { AppProvidedToolOutcome } from "#shared/records/app-provided-tools/index.ts"
import type { ChatMessage, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { messageAwaitsTaskCallbackResults } from "#shared/records/task-callbacks/index.ts"
import { useChat } from "../../conversation/index.ts"
import type { AppCall } from "./AppCall.ts"

type FindOutcome = (
  call: AppCall,
  signal: AbortSignal
) => AppProvidedToolOutcome | Promise<AppProvidedToolOutcome>

export interface AppCallRun {
  readonly isRunning: boolean
  /** The answer goes on without what apps have not told by now. */
  readonly stopWaiting: () => void
  /** Finds what becomes of each call, and goes on with the answer. Tells whether the service took it. */
  readonly goOn: (findOutcome: FindOutcome) => Promise<boolean>
}

/** The run of the calls that an answer waits for, one after the other. */
export function useAppCallRun(
  { id, version }: Pick<ChatMessage, "id" | "version">,
  calls: readonly AppCall[]
): AppCallRun {
  const { conversation } = useChat()
  const [running, setRunning] = useState<AbortController | null>(null)
  const isLeft = useRef(false)
  useEffect(() => {
    isLeft.current = false
    return () => {
      isLeft.current = true
    }
  }, [])

  const goOn = async (findOutcome: FindOutcome): Promise<boolean> => {
    const run = new AbortController()
    setRunning(run)
    const results: TaskCallbackAnswer[] = []
    for (const call of calls) {
      const result = await findOutcome(call, run.signal)
      results.push({ callbackId: call.callbackId, callbackName: "client_tool_call", result })
    }
    setRunning(null)
    // Meanwhile the user may have written on, or another window has answered.
    const known = conversation.messages.find(
      (message) => message.id === id && message.version === version
    )
    if (
      !known ||
      !messageAwaitsTaskCallbackResults(
        known,
        calls.map(({ callbackId }) => callbackId)
      )
    ) {
      if (!isLeft.current) await conversation.refreshMessages()
      return false
    }
    // The answer that goes on takes these calls away, too.
    const wasLeft = isLeft.current
    const isTaken = await conversation.onTaskCallbackResume(known, results)
    // It is written in the service, and is new to whoever comes back.
    if (wasLeft) conversation.leave()
    return isTaken
  }
  return { isRunning: running !== null, stopWaiting: () => running?.abort(), goOn }
}
