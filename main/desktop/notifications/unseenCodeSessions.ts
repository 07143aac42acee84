import { Effect, Queue, Stream } from "effect"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { tracksUnseen } from "#shared/service/code/tracksUnseen.ts"
import { getLogger, logFault } from "../../base/telemetry/index.ts"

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
const listeners = new Listeners(logFault)
/** By id. Replaced by each change, never changed. */
let sessions: ReadonlyMap<string, UnseenCodeSession> = new Map()
/** That can't go on without an answer, seen or not, with the parents of those that are subagents. */
const waiting = new Map<string, string | undefined>()
let markSeen: MarkSeen | undefined

export const getUnseenCodeSessions = (): readonly UnseenCodeSession[] => [...sessions.values()]

/** What is read of the register now, then after each change. */
const follow = <Value>(read: () => Value) =>
  Stream.callback<Value>((queue) => {
    const tell = () => void Queue.offerUnsafe(queue, read())
    return Effect.acquireRelease(
      Effect.sync(() => {
        const stop = listeners.subscribe(tell)
        tell()
        return stop
      }),
      (stop) => Effect.sync(stop)
    )
  })

export const unseenCodeSessions = follow(getUnseenCodeSessions)

/** Whether any session has news, or waits for an answer. */
export const hasUnseenCodeSessions = Stream.changes(follow(() => sessions.size + waiting.size > 0))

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
  noteWaiting(session)
  if (lineage?.relation === "subagent") return
  if (!tracksUnseen(session, false) || !isUnseen || isArchived) {
    forgetNews(id)
    return
  }
  const route = `/code/${encodeURIComponent(projectId)}/${encodeURIComponent(id)}`
  const updatedAt = Date.parse(bumpedAt)
  const known = sessions.get(id)
  if (known?.title === title && known?.route === route && known.updatedAt === updatedAt) return
  replace(new Map(sessions).set(id, { id, title, route, updatedAt }))
}

/** It is gone. */
export function forgetUnseenCodeSession(id: string): void {
  if (waiting.delete(id)) listeners.tell()
  forgetNews(id)
}

function forgetNews(id: string): void {
  if (sessions.has(id)) replace(new Map([...sessions].filter(([known]) => known !== id)))
}

/** Another account has other sessions. */
export function forgetUnseenCodeSessions(): void {
  waiting.clear()
  replace(new Map())
}

function noteWaiting({ id, status, waitKind, isArchived, lineage }: CodeSession): void {
  const before = waiting.size
  const isAsking = waitKind === "approval" || waitKind === "question"
  if (status === "blocked" && isAsking && !isArchived) waiting.set(id, lineage?.parentSessionId)
  else waiting.delete(id)
  // No subagent outlives its parent's turn, and not each end is told.
  if (status !== "active") {
    for (const [child, parent] of waiting) if (parent === id) waiting.delete(child)
  }
  if (waiting.size !== before) listeners.tell()
}

/** What can't be marked stays, and is told in the log. */
export async function markAllCodeSessionsSeen(): Promise<void> {
  const mark = markSeen
  if (!mark) return
  await Promise.all(
    [...sessions.keys()].map(async (sessionId) => {
      try {
        await mark(sessionId)
        forgetNews(sessionId)
      } catch (error) {
        logger.warn("Failed to mark a Code session seen", { sessionId, error })
      }
    })
  )
}

function replace(next: typeof sessions): void {
  sessions = next
  listeners.tell()
}
