import type { ChunkOf } from "#shared/service/code/chunks.ts"
import type { EntryOf } from "../Entry.ts"

/** A subagent that did not get to its end. What a completed one found stands with the step that started it. */
export const agentResultChunk = ({
  id,
  agentPath,
  outcome,
  message,
  output,
  createdAt,
  updatedAt
}: EntryOf<"agent_result">): ChunkOf<"subagent_task"> => ({
  type: "subagent_task",
  id,
  agent: agentPath.slice(agentPath.lastIndexOf("/") + 1),
  task: "",
  state: outcome === "failed" ? "failed" : "interrupted",
  ...(message && { error: message }),
  ...(output && { outputText: output }),
  startTime: createdAt,
  endTime: updatedAt
})
