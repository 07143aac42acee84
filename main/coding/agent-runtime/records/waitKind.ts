/*
 * Works out what a session waits for, from its open callbacks when the state is at hand, or from
 * the reason in its status when it is only listed. Sessions that aren't blocked go through
 * `restKind` either way.
 */
import type { AppServerSessionStatus } from "#shared/desktop/agent-runtime/sessions.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"

type WaitKind = CodeSession["waitKind"]

/** What a session waits for. A question goes before a permission. */
export function sessionWaitKind({
  session,
  activeCallbacks
}: Pick<AppServerPublicState, "session" | "activeCallbacks">): WaitKind {
  if (session.status.type !== "blocked") return restKind(session.status.type)
  const open = new Set(
    activeCallbacks.filter(({ state }) => state.status === "open").map(({ detail }) => detail.kind)
  )
  if (open.has("user_input")) return "question"
  // Blocked with neither kind open gives undefined, not idle, as nothing tells what it waits for.
  return open.has("approval") ? "approval" : undefined
}

/** The same for a listed session, which comes without its callbacks. */
export function savedSessionWaitKind(
  status: Pick<AppServerSessionStatus, "type" | "reason"> | undefined
): WaitKind {
  if (status?.type !== "blocked") return restKind(status?.type)
  if (status.reason === "user_input") return "question"
  return status.reason === "approval" ? "approval" : undefined
}

/**
 * A failed session gets undefined, as does an unknown type or none. A caller that wants idle there
 * has to set it, as the subagent records do.
 */
const restKind = (type: string | undefined): WaitKind =>
  type === "running" || type === "archived" || type === "idle" ? "idle" : undefined
