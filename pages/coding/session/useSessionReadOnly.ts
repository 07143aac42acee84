/*
 * Decides whether a session can only be read, from the session and its project, and hands back the
 * full state with its reasons only when something forbids writing.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useCodeQuery } from "../../service/code-procedures/index.ts"
import { sessionReadOnlyState, type SessionReadOnlyState } from "../session-lists/index.ts"

/** Null for a session that one can write in, also while nobody knows better. */
export function useSessionReadOnly(session: CodeSession | undefined): SessionReadOnlyState | null {
  // Until the project has been read, `project` is undefined and the state rests on the session
  // alone.
  const { data: project } = useCodeQuery(
    ({ projects }) => projects.byId.queryOptions({ id: session?.projectId ?? "" }),
    { isEnabled: session !== undefined }
  )
  const state = sessionReadOnlyState({ project, session, canUseSessionArchiving: true })
  const { isProjectReadOnly, isArchived, lockedReason } = state
  return isProjectReadOnly || isArchived || lockedReason !== null ? state : null
}
