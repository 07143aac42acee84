/*
 * Picks the one mark that a session's row shows, or none. The conditions are tried in turn and the
 * first that holds wins, so their order is their priority: a lock hides everything else, and a
 * running session that is also unseen shows "activity".
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { tracksUnseen } from "#shared/service/code/tracksUnseen.ts"
import {
  getResolvedSessionStatus,
  isLoopIndicatorStatus,
  isRunningStatus
} from "./sessionStatus.ts"

/** The one thing that a row says of its session. */
export type SessionRowIndicator =
  | { readonly type: "locked"; readonly reason: string }
  | "approval"
  | "question"
  | "unseen"
  | "activity"
  | "awaiting_answer"
  | "loop"

export interface SessionRowState {
  readonly session: Pick<
    CodeSession,
    | "currentHostKind"
    | "status"
    | "waitKind"
    | "isUnseen"
    | "hasWaitingSubagent"
    | "isAwaitingAnswer"
    | "readOnlyReason"
  > & { readonly loops?: CodeSession["loops"] | undefined }
  /** It is the session that is open now. */
  readonly isSelected: boolean
  readonly isUnseenEnabled: boolean
  readonly isHeldUnseen: boolean
}

export function getSessionRowIndicator({
  session,
  isSelected,
  isUnseenEnabled,
  isHeldUnseen
}: SessionRowState): SessionRowIndicator | undefined {
  const { readOnlyReason, waitKind, loops = [] } = session
  const status = getResolvedSessionStatus(session)
  if (readOnlyReason !== undefined) return { type: "locked", reason: readOnlyReason }
  // Blocked for any other reason, it falls through to the checks below.
  if (status === "blocked" && (waitKind === "approval" || waitKind === "question")) return waitKind
  if (session.hasWaitingSubagent) return "question"
  if (isRunningStatus(status)) return "activity"
  const isNews = session.isUnseen && tracksUnseen(session, isUnseenEnabled)
  // The open session counts as seen, unless somebody marked it unread while it was open, which is
  // what `isHeldUnseen` carries.
  if (isNews && (!isSelected || isHeldUnseen)) return "unseen"
  if (session.isAwaitingAnswer) return "awaiting_answer"
  return isLoopIndicatorStatus(status, loops.length > 0) ? "loop" : undefined
}
