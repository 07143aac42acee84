import type { SessionUpdate } from "./SessionUpdate.ts"

/** What the notifications read of a coding session. */
interface Session {
  readonly id: string
  readonly projectId: string
  readonly title?: string | undefined
  /** Of a session that another one started as its helper. */
  readonly lineage?:
    | {
        readonly relation: string
        readonly parentSessionId: string
        /** The names of the helpers down to this one, with "/" between them. */
        readonly agentPath: string
      }
    | undefined
  readonly status: string
  readonly waitKind?: SessionUpdate["waitKind"]
  readonly isUnseen: boolean
  readonly loops: readonly unknown[]
  readonly goal?: Goal | null | undefined
}

interface Goal {
  readonly status: string
}

export function sessionUpdateFromSession(session: Session): SessionUpdate {
  const { id, projectId, title, lineage, status, waitKind, isUnseen, loops, goal } = session
  const helper = lineage?.relation === "subagent" ? lineage : undefined
  return {
    sessionId: id,
    projectId,
    title: title || (helper?.agentPath.split("/").at(-1) ?? ""),
    status,
    isUnseen,
    hasActiveLoops: loops.length > 0,
    hasActiveGoal: goal?.status === "active",
    goalEnded: isGoalEndedByOska(goal),
    waitKind,
    parentSessionId: helper?.parentSessionId
  }
}

/** The agent has reached the goal or cannot. A goal that its user has paused may go on. */
const isGoalEndedByOska = (goal: Goal | null | undefined): boolean =>
  goal?.status === "complete" || goal?.status === "blocked"
