import { Effect, Queue, Stream } from "effect"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { tracksUnseen } from "#shared/service/code/tracksUnseen.ts"
import { getLogger } from "../../base/telemetry/index.ts"

/** A coding session that has news for the user. */
export interface UnseenCodeSession {
  readonly id: string
  readonly title: string | undefined
  /** Of its page. */
  readonly route: string
  /** Milliseconds since the epoch. */
  readonly updatedAt: number
}

type MarkSeen = (sessionId: string) => Promise<void>

const logger = getLogger("notifications")
const listeners = new Set<() => void>()
/** By id. Replaced by each change, never changed. */
let sessions: ReadonlyMap<string, UnseenCodeSession> = new Map()
let markSeen: MarkSeen | undefined

export const getUnseenCodeSessions = (): readonly UnseenCodeSession[] => [...sessions.values()]

/** The register as it is, then after each change. */
export const unseenCodeSessions = Stream.callback<readonly UnseenCodeSession[]>((queue) => {
  const tell = () => void Queue.offerUnsafe(queue, getUnseenCodeSessions())
  return Effect.acquireRelease(
    Effect.sync(() => {
      listeners.add(tell)
      tell()
    }),
    () => Effect.sync(() => listeners.delete(tell))
  )
})

/** Whoever runs the sessions of this machine says how one is marked. Answers how to end that. */
export function registerMarkCodeSessionSeen(mark: MarkSeen): () => void {
  markSeen = mark
  return () => {
    if (markSeen === mark) markSeen = undefined
  }
}

/** Keeps the session while it is unseen. Subagents speak through their parent. */
export function recordCodeSession(session: CodeSession): void {
  const { id, title, projectId, lineage, isUnseen, isArchived, bumpedAt } = session
  if (lineage?.relation === "subagent") return
  if (!tracksUnseen(session, false) || !isUnseen || isArchived) {
    forgetUnseenCodeSession(id)
    return
  }
  const route = `/code/${encodeURIComponent(projectId)}/${encodeURIComponent(id)}`
  const updatedAt = Date.parse(bumpedAt)
  const known = sessions.get(id)
  if (known?.title === title && known?.route === route && known.updatedAt === updatedAt) return
  replace(new Map(sessions).set(id, { id, title, route, updatedAt }))
}

export function forgetUnseenCodeSession(id: string): void {
  if (sessions.has(id)) replace(new Map([...sessions].filter(([known]) => known !== id)))
}

/** Another account has other sessions. */
export function forgetUnseenCodeSessions(): void {
  if (sessions.size > 0) replace(new Map())
}

/** What can't be marked stays, and is told in the log. */
export async function markAllCodeSessionsSeen(): Promise<void> {
  const mark = markSeen
  if (!mark) return
  await Promise.all(
    [...sessions.keys()].map(async (sessionId) => {
      try {
        await mark(sessionId)
        forgetUnseenCodeSession(sessionId)
      } catch (error) {
        logger.warn("Failed to mark a Code session seen", { sessionId, error })
      }
    })
  )
}

function replace(next: typeof sessions): void {
  sessions = next
  for (const listener of listeners) listener()
}
