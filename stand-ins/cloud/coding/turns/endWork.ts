/*
 * Closes what a state still shows as running and returns a new state, leaving the given one as it
 * is. Chunks are looked at in messages that are still generating. `activeTurn` goes as well, so a
 * caller whose turn goes on puts it back.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"

/** The state with nothing left that is under way. `isInterrupted` when it was stopped, not done. */
export function endWork(state: CodeSessionState, isInterrupted: boolean): CodeSessionState {
  const { activeTurn: _, pendingCallbackIds: _ids, ...rest } = state
  const end = (chunk: ContentChunk): ContentChunk => {
    if (chunk.type === "tool_call" && !chunk.isDone) {
      return { ...chunk, isDone: true, isInterrupted, success: !isInterrupted }
    }
    if (chunk.type === "subagent_task" && chunk.state === "running") {
      return { ...chunk, state: isInterrupted ? "interrupted" : "done" }
    }
    // A question that is still open is canceled in both cases, since `isInterrupted` has no say
    // here.
    if (chunk.type === "task_callback" && chunk.result.status === "pending") {
      return { ...chunk, result: { status: "canceled" } }
    }
    return chunk
  }
  return {
    ...rest,
    status: "waiting",
    messages: state.messages.map((message) =>
      message.status === "generating"
        ? { ...message, status: "complete", contentChunks: message.contentChunks.map(end) }
        : message
    ),
    subagents: state.subagents.map((agent) =>
      agent.status === "running" ? { ...agent, status: "idle" } : agent
    )
  }
}
