/*
 * Orders the sessions of a list and finds how far a page of them reaches. Stored rows are cut down
 * to the fields that grouping and ordering use, then grouped, and the representative that sorts
 * last becomes the boundary. The comparison is passed in; it has to be the one that the list is
 * sorted by, or the boundary would not mark the end of the page.
 */
import { groupSessions, type SessionGroup } from "#shared/service/code/groupSessions.ts"
import type { SavedSession } from "../records/savedSessionOf.ts"

/** What the place of a session in a list is made from. */
export interface GroupPoint {
  readonly id: string
  /** ISO text, like all times here. */
  readonly bumpedAt: string
  readonly createdAt: string
  readonly pinnedAt: string | null
  readonly isArchived: boolean
  readonly startedBySessionId?: string | undefined
}

export type ComparePoints = (
  left: Pick<GroupPoint, "id" | "bumpedAt" | "createdAt" | "pinnedAt">,
  right: Pick<GroupPoint, "id" | "bumpedAt" | "createdAt" | "pinnedAt">
) => number

type ListingRow = Pick<
  SavedSession,
  "sessionId" | "bumpedAt" | "startTime" | "pinnedAt" | "archivedAt" | "startedBySessionId"
>

/** The latest active first. */
export const compareByActivity: ComparePoints = (left, right) =>
  right.bumpedAt.localeCompare(left.bumpedAt) ||
  right.createdAt.localeCompare(left.createdAt) ||
  right.id.localeCompare(left.id)

export const groupPageSessions = <Session extends GroupPoint>(
  sessions: readonly Session[],
  compare: ComparePoints,
  pinnedTree: boolean
): SessionGroup<Session>[] => groupSessions(sessions, compare, pinnedTree)

/** How far down a list some of its rows reach, whatever is shown of them. */
export function unfilteredGroupBoundary(
  rows: readonly ListingRow[],
  compare: ComparePoints,
  pinnedTree: boolean
): Pick<GroupPoint, "id" | "bumpedAt" | "createdAt" | "pinnedAt"> | undefined {
  const points = rows.map(
    ({ sessionId, startTime, bumpedAt, pinnedAt, archivedAt, startedBySessionId }) => ({
      id: sessionId,
      bumpedAt,
      createdAt: startTime,
      pinnedAt,
      isArchived: archivedAt !== null,
      startedBySessionId
    })
  )
  // A group counts by its representative alone, so another member that sorts further down does not
  // move the boundary.
  const groups = groupPageSessions(points, compare, pinnedTree)
  // A negative result means that the point sorts after the boundary. With compareByActivity, a
  // point bumped at 09:00 replaces a boundary of 10:00, and one of 11:00 does not.
  const last = groups
    .map(({ representative }) => representative)
    .reduce<GroupPoint | undefined>(
      (boundary, point) => (!boundary || compare(boundary, point) < 0 ? point : boundary),
      undefined
    )
  if (!last) return undefined
  const { id, bumpedAt, createdAt, pinnedAt } = last
  return { id, bumpedAt, createdAt, pinnedAt }
}
