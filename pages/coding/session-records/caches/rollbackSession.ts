import type { QueryClient } from "@tanstack/react-query"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getSessionByIdData, setSessionByIdData, type SessionList } from "./cacheEntries.ts"
import { sessionListSnapshotKey, type SessionSnapshotRecord } from "./SessionCacheUpdate.ts"
import { isSessionFieldStillOptimistic, restoreSessionField } from "./sessionFields.ts"
import { belongsInList, findInList, mapSessionsListPages, removeFromList } from "./sessionInList.ts"
import type { SessionListCacheTarget } from "./sessionListTargets.ts"
import { changeProjectLists } from "./writeSession.ts"

/** Takes one change of a session back. What others have written since stays. */
export function rollbackSessionCache(
  queryClient: QueryClient,
  record: SessionSnapshotRecord
): void {
  const { projectId, sessionId, snapshot, fieldRollbacks } = record
  const isWhole = fieldRollbacks.length === 0
  const current = getSessionByIdData(queryClient, sessionId)
  if (isWhole) setSessionByIdData(queryClient, { id: sessionId }, snapshot.byId)
  else if (current) {
    // Nobody has a session any more that was deleted meanwhile, and it stays so.
    const restored = fieldRollbacks.reduce(restoreSessionField, current)
    setSessionByIdData(queryClient, { id: sessionId }, restored)
  }
  changeProjectLists(queryClient, projectId, [snapshot.agentName], (list, target) => {
    const known = snapshot.lists.get(sessionListSnapshotKey(target))
    return isWhole
      ? restoreSessionInList(list, known, sessionId)
      : restoreSessionFieldsInList(list, known, target, record, current)
  })
}

/**
 * Where a restored field decides whether, or at which place, the list has the session, it goes back to
 * where it was.
 */
function restoreSessionFieldsInList(
  current: SessionList,
  snapshot: SessionList | undefined,
  target: SessionListCacheTarget,
  { projectId, sessionId, fieldRollbacks }: SessionSnapshotRecord,
  detail: CodeSession | undefined
): SessionList {
  const hasId = ({ id }: CodeSession): boolean => id === sessionId
  const listed = findInList(current, hasId)
  const latest = listed ?? detail
  if (!latest) return current
  const restored = fieldRollbacks.reduce(restoreSessionField, latest)
  if (restored === latest) return current

  const previous = snapshot && findInList(snapshot, hasId)
  const belongs = (session: CodeSession): boolean =>
    session.projectId === projectId && belongsInList(session, previous, target)
  if (!belongs(restored)) return removeFromList(current, hasId)
  const wasBumped = fieldRollbacks.some(
    (rollback) => rollback.field === "bumpedAt" && isSessionFieldStillOptimistic(latest, rollback)
  )
  if (snapshot && (wasBumped || !belongs(latest))) {
    return putBackInList(current, snapshot, sessionId, () => restored)
  }
  return mapSessionsListPages(current, (page) =>
    page.items.some(hasId)
      ? { ...page, items: page.items.map((item) => (hasId(item) ? restored : item)) }
      : page
  )
}

/** Puts the session back to where it was, as it was. All others stay as they are now. */
export const restoreSessionInList = (
  current: SessionList,
  snapshot: SessionList | undefined,
  sessionId: string
): SessionList =>
  snapshot ? putBackInList(current, snapshot, sessionId, (session) => session) : current

function putBackInList(
  current: SessionList,
  snapshot: SessionList,
  sessionId: string,
  toCopy: (session: CodeSession) => CodeSession
): SessionList {
  const entries = getSnapshotListEntries(snapshot, sessionId)
  const others = removeFromList(current, ({ id }) => id === sessionId)
  return mapSessionsListPages(others, (page, pageIndex) => {
    const ofPage = entries.filter((entry) => entry.pageIndex === pageIndex)
    if (ofPage.length === 0) return page
    const items = [...page.items]
    // On a page that has become shorter it comes last.
    for (const { place, session } of ofPage) items.splice(place, 0, toCopy(session))
    return { ...page, items }
  })
}

const getSnapshotListEntries = ({ pages }: SessionList, sessionId: string) =>
  pages.flatMap(({ items }, pageIndex) =>
    items.flatMap((session, place) =>
      session.id === sessionId ? [{ pageIndex, place, session }] : []
    )
  )
