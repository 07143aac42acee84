import type { MessageContext } from "#shared/service/code/content.ts"
import type { CodeSession, Loop } from "#shared/service/code/sessions.ts"

/** What a session does when nothing runs: it waits for somebody, or has come to an end. */
export type Rest = "idle" | "question" | "approval" | "failed" | "completed"

/** A session as the service keeps it. What it does and says is a `SessionTimeline`. Times are milliseconds. */
export interface StoredSession extends Pick<
  CodeSession,
  | "id"
  | "projectId"
  | "idempotencyKey"
  | "agentName"
  | "cwd"
  | "startedBySessionId"
  | "readOnlyReason"
  | "lineage"
  | "isArchived"
> {
  /** The user's own. */
  readonly title: string | null
  /** What the service calls the session, once it has thought about it. */
  readonly foundTitle: { readonly text: string; readonly at: number }
  readonly createdAt: number
  /** When its machine has started. */
  readonly readyAt: number
  /** When the newest turn began, and when it ends unless somebody interferes. */
  readonly startedAt: number
  readonly restsAt: number
  readonly rest: Rest
  /** When the user looked last. */
  readonly seenAt: number
  readonly pinnedAt: number | null
  readonly loops: readonly Loop[]
  /** By queued message, what apps tell along with it. */
  readonly queuedContexts?: Readonly<Record<string, MessageContext>>
  /** Goes on with the newest turn once the user has answered. */
  readonly task: string
  readonly modelId: string
  readonly reasoningEffort: string
  readonly approvalPolicy: string
}

/** One that has just begun, and has done nothing yet. */
export const newSession = ({
  id,
  projectId,
  now
}: {
  readonly id: string
  readonly projectId: string
  readonly now: number
}): StoredSession => ({
  id,
  projectId,
  isArchived: false,
  title: null,
  foundTitle: { text: "", at: now },
  createdAt: now,
  readyAt: now,
  startedAt: now,
  restsAt: now,
  rest: "idle",
  seenAt: now,
  pinnedAt: null,
  loops: [],
  task: "",
  modelId: "steady",
  reasoningEffort: "medium",
  approvalPolicy: "auto"
})

const isoTime = (time: number): string => new Date(time).toISOString()

/** What lists show of the session at that moment. */
export function toCodeSession(session: StoredSession, now: number): CodeSession {
  const { id, foundTitle, pinnedAt, startedAt, restsAt, rest, seenAt } = session
  const title = session.title ?? (foundTitle.at <= now ? foundTitle.text : undefined)
  const isAtWork = restsAt > now
  return {
    id,
    externalSessionId: `sandbox-${id.slice(-12)}`,
    projectId: session.projectId,
    currentHostKind: "cloud-sandbox",
    ...(session.idempotencyKey !== undefined && { idempotencyKey: session.idempotencyKey }),
    ...(title !== undefined && { title }),
    ...(session.agentName !== undefined && { agentName: session.agentName }),
    ...(session.cwd !== undefined && { cwd: session.cwd }),
    ...(session.startedBySessionId !== undefined && {
      startedBySessionId: session.startedBySessionId
    }),
    ...(session.readOnlyReason !== undefined && { readOnlyReason: session.readOnlyReason }),
    ...(session.lineage && { lineage: session.lineage }),
    sources: [],
    ...(isAtWork
      ? { status: session.readyAt > now ? ("created" as const) : ("active" as const) }
      : restOf(rest)),
    isArchived: session.isArchived,
    isUnseen: !isAtWork && restsAt > seenAt,
    pinnedAt: pinnedAt === null ? null : isoTime(pinnedAt),
    bumpedAt: isoTime(isAtWork ? startedAt : restsAt),
    createdAt: isoTime(session.createdAt),
    loops: [...session.loops]
  }
}

/** It neither works nor waits for an answer. */
export const isAtRest = ({ restsAt, rest }: StoredSession, now: number): boolean =>
  restsAt <= now && rest !== "approval" && rest !== "question"

function restOf(rest: Rest): Pick<CodeSession, "status" | "waitKind"> {
  if (rest === "failed" || rest === "completed") return { status: rest }
  return { status: "blocked", waitKind: rest }
}

/** When time alone next changes what lists show of it. */
export function nextChangeOf(session: StoredSession, now: number): number {
  const times = [
    session.title === null ? session.foundTitle.at : 0,
    session.readyAt,
    session.restsAt,
    ...session.loops.map(({ nextFireAt }) => nextFireAt ?? 0)
  ]
  return Math.min(...times.filter((time) => time > now))
}
