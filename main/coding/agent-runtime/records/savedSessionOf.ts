import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import { isoTime, isoTimeOrNull } from "./isoTime.ts"

/** A stored session as the catalogue sorts and groups it. */
export type SavedSession = NonNullable<ReturnType<typeof savedSessionOf>>

/** A session without a folder stands in no list. */
export function savedSessionOf(session: AppServerSession) {
  if (!session.cwd) return undefined
  const { cwd, parentSessionId, startedBySessionId, title, status, isUnseen } = session
  const { awaitingAnswer, preview, harness, loops, project, readOnlyReason } = session
  return {
    sessionId: session.id,
    cwd,
    parentSessionId,
    startedBySessionId,
    title,
    status,
    isUnseen,
    awaitingAnswer,
    preview,
    harness,
    loops,
    project,
    readOnlyReason,
    startTime: isoTime(session.createdAt),
    endTime: isoTime(session.updatedAt),
    bumpedAt: isoTime(session.bumpedAt),
    pinnedAt: isoTimeOrNull(session.pinnedAt),
    archivedAt: isoTimeOrNull(session.archivedAt)
  }
}
