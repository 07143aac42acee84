import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionFieldRollback } from "./SessionCacheUpdate.ts"

/** What an action can change of a session. */
export type SessionFieldsUpdate = Partial<
  Pick<CodeSession, "isArchived" | "pinnedAt" | "isUnseen" | "status" | "title" | "loops">
>

export function createSessionFieldRollbacks(
  session: CodeSession,
  update: SessionFieldsUpdate
): readonly SessionFieldRollback[] {
  const fields = ["isArchived", "pinnedAt", "isUnseen", "status", "title", "loops"] as const
  return fields
    .filter((field) =>
      // Only a title can be taken away.
      field === "title" ? Object.hasOwn(update, field) : update[field] !== undefined
    )
    .map(
      (field) =>
        ({ field, before: session[field], optimistic: update[field] }) as SessionFieldRollback
    )
}

/** Nobody has written the field since. An equal list of loops that is another one was written. */
export const isSessionFieldStillOptimistic = (
  session: CodeSession,
  { field, optimistic }: SessionFieldRollback
): boolean => session[field] === optimistic

export const restoreSessionField = (
  session: CodeSession,
  rollback: SessionFieldRollback
): CodeSession =>
  isSessionFieldStillOptimistic(session, rollback)
    ? { ...session, [rollback.field]: rollback.before }
    : session
