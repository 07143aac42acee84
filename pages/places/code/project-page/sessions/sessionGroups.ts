import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  getResolvedSessionStatus,
  type SessionStatus
} from "../../../../coding/session-lists/index.ts"

/** In the texts of `Code.project.sessions_list.status`. */
export const STATUS_GROUP_LABEL_KEYS = {
  blocked: "blocked",
  active: "active",
  created: "created",
  failed: "failed",
  completed: "completed",
  "(other)": "other"
} as const satisfies Record<SessionStatus, string>

/** What waits for somebody comes first. */
const statusOrder = Object.keys(STATUS_GROUP_LABEL_KEYS) as SessionStatus[]

export interface SessionGroup {
  readonly status: SessionStatus
  readonly sessions: readonly CodeSession[]
}

/** Somebody newer may know more of them. */
export const statusOf = (session: CodeSession): SessionStatus => {
  const status = getResolvedSessionStatus(session)
  return Object.hasOwn(STATUS_GROUP_LABEL_KEYS, status) ? status : "(other)"
}

export function groupByStatus(sessions: readonly CodeSession[]): readonly SessionGroup[] {
  const groups = Map.groupBy(sessions, statusOf)
  return statusOrder.flatMap((status) => {
    const members = groups.get(status)
    return members ? { status, sessions: members } : []
  })
}

/** Rows come in one after another, and nobody waits long for the last one. In milliseconds. */
export const getSessionRowEnterDelay = (index: number): number => Math.min(index, 12) * 20
