import type { McpToolCall } from "./McpToolCall.ts"

export type McpToolStateAction = "send_input" | "send_input_partial" | "send_result"

/** What an app has been told of its tool call since it was connected. */
export interface McpToolSentState {
  readonly toolInputSent: boolean
  readonly toolResultSent: boolean
  readonly resultSignature?: string
}

export interface McpToolStatePlan {
  readonly actions: readonly McpToolStateAction[]
  readonly nextSentState: McpToolSentState
}

export const nothingSent: McpToolSentState = { toolInputSent: false, toolResultSent: false }

/** An app hears of the input while it grows, then once of all of it, and then of every new result. */
export function planMcpToolStateSync(
  { isDone, publicArguments, resultSignature }: McpToolCall,
  sentState: McpToolSentState
): McpToolStatePlan {
  if (!isDone) {
    const isGrowing = publicArguments !== undefined && !sentState.toolInputSent
    return { actions: isGrowing ? ["send_input_partial"] : [], nextSentState: sentState }
  }
  const isNewResult =
    !sentState.toolResultSent ||
    (resultSignature !== undefined && resultSignature !== sentState.resultSignature)
  return {
    actions: [
      ...(sentState.toolInputSent ? [] : (["send_input"] as const)),
      ...(isNewResult ? (["send_result"] as const) : [])
    ],
    nextSentState: {
      toolInputSent: true,
      toolResultSent: true,
      ...(resultSignature !== undefined && { resultSignature })
    }
  }
}
