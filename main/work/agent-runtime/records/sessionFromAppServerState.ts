import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { codeSessionStatus } from "./codeSessionStatus.ts"
import { isoTime, isoTimeOrNull } from "./isoTime.ts"
import { sessionWaitKind } from "./waitKind.ts"

/** A session as pages list it. */
export function sessionFromAppServerState(
  state: Pick<AppServerPublicState, "session" | "activeCallbacks">,
  { id, projectId }: { readonly id: string; readonly projectId: string }
): CodeSession {
  const { session, activeCallbacks } = state
  const { title, cwd, startedBySessionId, readOnlyReason } = session
  const waitKind = sessionWaitKind(state)
  const ownIds = new Set([session.id, ...session.formerIds])
  return {
    id,
    externalSessionId: session.id,
    projectId,
    currentHostKind: "local",
    ...(title && { title }),
    ...(cwd && { cwd }),
    ...(startedBySessionId && { startedBySessionId }),
    ...(readOnlyReason && { readOnlyReason }),
    sources: [],
    status: codeSessionStatus(session.status),
    ...(waitKind && { waitKind }),
    isArchived: session.archivedAt != null,
    isUnseen: session.isUnseen,
    pinnedAt: isoTimeOrNull(session.pinnedAt),
    bumpedAt: isoTime(session.bumpedAt),
    createdAt: isoTime(session.createdAt),
    loops: [...session.loops],
    hasWaitingSubagent: activeCallbacks.some(
      (callback) => callback.state.status === "open" && !ownIds.has(callback.sessionId)
    ),
    isAwaitingAnswer: session.awaitingAnswer
  }
}
