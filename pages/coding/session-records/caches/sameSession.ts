import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getOptimisticSessionId } from "../model/messageIds.ts"

type Identity = Pick<CodeSession, "id" | "idempotencyKey">

/** The page's own copy of a new session and the service's copy have one key. */
export const isSameSessionCacheEntry = (session: Identity, other: Identity): boolean =>
  session.id === other.id ||
  (session.idempotencyKey !== undefined && session.idempotencyKey === other.idempotencyKey)

/** A page may still know a session by the id that it had before the service gave it one. */
export const isSessionReferencedById = (
  { id, idempotencyKey }: Identity,
  sessionId: string
): boolean =>
  id === sessionId ||
  (idempotencyKey !== undefined && getOptimisticSessionId(idempotencyKey) === sessionId)
