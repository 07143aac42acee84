/*
 * Builds the session record that pages list, either from a state with its callbacks and programs
 * or from a stored session alone. Both ways end in `codeSessionFrom` and differ in how the wait
 * kind is found and in whether waiting subagents and running programs can be seen. The caller sets
 * the page's id and project through `place`, while the runtime's current id goes along as
 * `externalSessionId`.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { codeSessionStatus } from "./codeSessionStatus.ts"
import { isInWorktree } from "./isInWorktree.ts"
import { isoTime, isoTimeOrNull } from "./isoTime.ts"
import { savedSessionWaitKind, sessionWaitKind } from "./waitKind.ts"

type Session = AppServerPublicState["session"]
type Place = Pick<CodeSession, "id" | "projectId">

/** Pages know a session by the id that it began with. */
export const codeSessionIdOf = ({ id, formerIds }: Pick<Session, "id" | "formerIds">): string =>
  formerIds[0] ?? id

/** A session as pages list it. */
export function sessionFromAppServerState(
  state: Pick<AppServerPublicState, "session" | "activeCallbacks"> &
    Partial<Pick<AppServerPublicState, "backgroundProcesses">>,
  place: Place
): CodeSession {
  const { session, activeCallbacks, backgroundProcesses = [] } = state
  // A callback that carries one of the session's former ids is still its own. Without those ids it
  // would count as a subagent's.
  const ownIds = new Set([session.id, ...session.formerIds])
  const hasWaitingSubagent = activeCallbacks.some(
    (callback) => callback.state.status === "open" && !ownIds.has(callback.sessionId)
  )
  const hasRunningProgram = backgroundProcesses.some(({ status }) => status === "running")
  // The key is set only when true, so its absence covers both no running program and a caller that
  // passed no processes.
  return {
    ...codeSessionFrom(session, place, { waitKind: sessionWaitKind(state), hasWaitingSubagent }),
    ...(hasRunningProgram && { hasRunningProgram })
  }
}

/** The same for one of a list, which comes without its callbacks. */
export const sessionFromStoredSession = (session: Session, place: Place): CodeSession =>
  codeSessionFrom(session, place, {
    waitKind: savedSessionWaitKind(session.status),
    hasWaitingSubagent: false
  })

function codeSessionFrom(
  session: Session,
  { id, projectId }: Place,
  { waitKind, hasWaitingSubagent }: Pick<CodeSession, "waitKind" | "hasWaitingSubagent">
): CodeSession {
  const { title, cwd, startedBySessionId, forkedFrom, readOnlyReason } = session
  // Empty text leaves its key out just as undefined does. `isArchived` compares with null instead,
  // so an archive time of 0 still counts as archived.
  return {
    id,
    externalSessionId: session.id,
    projectId,
    currentHostKind: "local",
    ...(title && { title }),
    ...(cwd && { cwd }),
    ...(cwd && isInWorktree(cwd) && { worktree: true }),
    ...(startedBySessionId && { startedBySessionId }),
    ...(forkedFrom && { forkedFrom }),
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
    ...(session.goal && { goal: { status: session.goal.status } }),
    hasWaitingSubagent,
    isAwaitingAnswer: session.awaitingAnswer
  }
}
