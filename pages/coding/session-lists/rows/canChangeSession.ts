import type { CodeSession } from "#shared/service/code/sessions.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"

/** Whoever may only read a session, or sees it being made, changes nothing of it. */
export const canChangeSession = ({
  id,
  readOnlyReason
}: Pick<CodeSession, "id" | "readOnlyReason">): boolean =>
  readOnlyReason === undefined && !isOptimisticSessionId(id)
