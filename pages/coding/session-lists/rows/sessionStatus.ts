import type { CodeSession } from "#shared/service/code/sessions.ts"

export type SessionStatus = CodeSession["status"]

/** A session that has done its work and could go on shows as done, not as one that waits for somebody. */
export const getResolvedSessionStatus = ({
  status,
  waitKind
}: Pick<CodeSession, "status" | "waitKind">): SessionStatus =>
  status === "blocked" && waitKind === "idle" ? "completed" : status

export const isRunningStatus = (status: SessionStatus): boolean =>
  status === "active" || status === "created"

/** A session that rests, and will begin again by itself. */
export const isLoopIndicatorStatus = (status: SessionStatus, hasLoops: boolean): boolean =>
  hasLoops && (status === "completed" || status === "blocked")
