/*
 * Turns a session that was started by another one into the short record that lists of agents show.
 * The many states of a session are reduced to four, and its name comes from the best source that
 * is filled.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"

/** An agent that the session's own agent has started. */
export interface SessionSubagentRecord {
  readonly id: string
  readonly externalSessionId: string
  readonly name: string
  readonly agentType: string
  readonly status: "waiting" | "running" | "failed" | "idle"
  readonly failureReason?: ""
}

const DEFAULT_AGENT_NAME = "oska"

export function toSessionSubagent(session: CodeSession): SessionSubagentRecord {
  const { id, externalSessionId, lineage, title, agentName = DEFAULT_AGENT_NAME } = session
  const status = readStatus(session)
  // A path "main/tester" gives the name "tester". An empty last part or title falls through to the
  // next source, and in the end to the id.
  return {
    id,
    externalSessionId,
    name: lineage?.agentPath.split("/").at(-1) || title || id,
    agentType: agentName,
    status,
    ...(status === "failed" && { failureReason: "" })
  }
}

function readStatus({
  status,
  waitKind,
  isAwaitingAnswer
}: CodeSession): SessionSubagentRecord["status"] {
  // Checked first, as an active session that waits for an approval should read "waiting" and not
  // "running".
  if (isAwaitingAnswer || waitKind === "approval" || waitKind === "question") return "waiting"
  if (status === "active") return "running"
  return status === "failed" ? "failed" : "idle"
}
