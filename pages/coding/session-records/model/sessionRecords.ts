/*
 * Makes a session record for the page out of an idempotency key, and folds lists with several
 * copies of a session into one entry each. The key links the two: the page's id is derived from
 * it, and a copy under another id is still matched by it.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getOptimisticSessionId } from "./messageIds.ts"

/** A session that shows before the service has made it. */
export function createOptimisticSession(
  projectId: string,
  idempotencyKey: string,
  currentHostKind: string,
  agentName?: string
): CodeSession {
  const id = getOptimisticSessionId(idempotencyKey)
  const now = new Date().toISOString()
  return {
    id,
    idempotencyKey,
    projectId,
    externalSessionId: `external-${id}`,
    currentHostKind,
    status: "active",
    sources: [],
    isArchived: false,
    isUnseen: false,
    pinnedAt: null,
    bumpedAt: now,
    createdAt: now,
    loops: [],
    ...(agentName !== undefined && { agentName })
  }
}

/** One copy of each session, at the place of its first one. The service's copy has the page's key. */
export function mergeAndDedupeSessions<
  Session extends { readonly id: string; readonly idempotencyKey?: string | undefined }
>(
  sessions: readonly Session[],
  { pickWinner = "last" }: { readonly pickWinner?: "last" | "first" } = {}
): Session[] {
  const merged: Session[] = []
  const placeById = new Map<string, number>()
  const placeByKey = new Map<string, number>()
  for (const session of sessions) {
    const { id, idempotencyKey } = session
    // The id decides first; the key is asked only when the id has not been seen.
    const known =
      placeById.get(id) ??
      (idempotencyKey === undefined ? undefined : placeByKey.get(idempotencyKey))
    const place = known ?? merged.length
    if (known === undefined || pickWinner === "last") merged[place] = session
    // Noted even for a copy that loses, so a later one that shares just this id or just this key
    // still finds the same place.
    placeById.set(id, place)
    if (idempotencyKey !== undefined) placeByKey.set(idempotencyKey, place)
  }
  return merged
}
