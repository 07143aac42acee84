/*
 * Turns a storage report keyed by the runtime's session ids into one keyed by code session ids.
 * Sessions also gain their project and whether they are attached or working, all asked of the
 * given context. Other fields are copied as they came, not worked out again for sessions that are
 * left out.
 */
import type {
  AppServerStorageSnapshot,
  AppServerStorageUsage
} from "#shared/desktop/agent-runtime/storage.ts"

/** What the runtime doesn't know of the sessions that it has measured. */
export interface SessionContext {
  readonly codeSessionId: (appServerSessionId: string) => string
  readonly projectId: (appServerSessionId: string) => string | null
  readonly isAttached: (codeSessionId: string) => boolean
  readonly isWorking: (codeSessionId: string) => boolean
  /** It waits for its first message, and shows nowhere. */
  readonly isHidden: (codeSessionId: string) => boolean
}

type MeasuredSession = AppServerStorageSnapshot["sessions"][number]

/** The same figures by the ids that pages know. */
export interface StorageUsage extends Omit<AppServerStorageUsage, "snapshot"> {
  readonly snapshot:
    | (Omit<AppServerStorageSnapshot, "sessions"> & {
        readonly sessions: readonly (MeasuredSession & {
          readonly projectId: string | null
          /** Open in this app. */
          readonly isAttached: boolean
          readonly isWorking: boolean
        })[]
      })
    | null
}

export function storageUsageFromAppServer(
  { snapshot, ...usage }: AppServerStorageUsage,
  { codeSessionId, projectId, isAttached, isWorking, isHidden }: SessionContext
): StorageUsage {
  // Without a snapshot there is nothing to translate, but the remaining usage fields still go
  // through.
  if (!snapshot) return { ...usage, snapshot: null }
  // Keeps order and length. Hidden sessions are not filtered here, so worktrees and the delete
  // suggestion can name an id that the session list lacks.
  const named = (ids: readonly string[]) => ids.map(codeSessionId)
  return {
    ...usage,
    snapshot: {
      ...snapshot,
      sessions: snapshot.sessions.flatMap((session) => {
        // Both kinds of id are plain strings, so the compiler won't catch a mix-up: projectId
        // takes the runtime's id, the other lookups take this one.
        const sessionId = codeSessionId(session.sessionId)
        if (isHidden(sessionId)) return []
        return {
          ...session,
          sessionId,
          startedBySessionId:
            session.startedBySessionId && codeSessionId(session.startedBySessionId),
          projectId: projectId(session.sessionId),
          isAttached: isAttached(sessionId),
          isWorking: isWorking(sessionId)
        }
      }),
      worktrees: snapshot.worktrees.map((worktree) => ({
        ...worktree,
        sessionIds: named(worktree.sessionIds)
      })),
      deleteSuggestion: {
        ...snapshot.deleteSuggestion,
        sessionIds: named(snapshot.deleteSuggestion.sessionIds)
      }
    }
  }
}
