import { useEffect, useMemo, useSyncExternalStore } from "react"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { buildMcpCallToolResult } from "../../../parts/live-app-host/index.ts"
import { useBotId, useDadiVudClient } from "../../procedures/index.ts"
import { ThreadFollower, type FollowedThread } from "../stream/ThreadFollower.ts"
import type { AppCallResults } from "./appCallResults.ts"
import { bridgedResult } from "./bridgedResult.ts"

type ToolCall = ChunkOf<"tool_call">

interface AppThreadOptions {
  readonly threadId: string
  readonly results: AppCallResults
  /** The call to look for, if any. */
  readonly callId: string | null
}

/**
 * Follows the thread to which an app belongs, whether or not that is shown: what the app asks for comes through
 * it. Gives the call, null when the thread's end has none, and undefined until that is known.
 */
export function useAppThread({
  threadId,
  results,
  callId
}: AppThreadOptions): ToolCall | null | undefined {
  const botId = useBotId()
  const client = useDadiVudClient()
  const follower = useMemo(
    () => new ThreadFollower({ botId, threadId }, client),
    [botId, threadId, client]
  )
  useEffect(() => {
    const stopHearing = follower.subscribe(() =>
      deliverResults(results, follower.getSnapshot().stream.session?.messages ?? [])
    )
    const leave = follower.follow()
    return () => {
      leave()
      stopHearing()
    }
  }, [follower, results])
  return useSyncExternalStore(follower.subscribe, () =>
    callId === null ? null : findCall(follower.getSnapshot(), callId)
  )
}

function findCall({ stream, refusal }: FollowedThread, callId: string) {
  if (!stream.session) return refusal ? null : undefined
  for (const message of stream.session.messages) {
    const call = toolCallsOf(message).find(({ id }) => id === callId)
    if (call) return call
  }
  return null
}

/** Gives apps what they have asked for. */
export function deliverResults(
  results: AppCallResults,
  messages: readonly CodeSessionMessage[]
): void {
  if (!results.isAnyAwaited()) return
  for (const call of messages.flatMap(toolCallsOf)) {
    if (call.isDone && results.isAwaited(call.id)) results.deliver(call.id, toResult(call))
  }
}

const toolCallsOf = ({ contentChunks }: CodeSessionMessage): readonly ToolCall[] =>
  contentChunks.filter((chunk): chunk is ToolCall => chunk.type === "tool_call")

const toResult = ({ success, publicResult, publicMetadata }: ToolCall) => ({
  ...buildMcpCallToolResult({ publicMetadata, ...bridgedResult(publicResult) }),
  ...(success === false && { isError: true })
})
