import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  codeRoutes,
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"

/**
 * Nobody stays on the page of a session that has gone, or of one that went along. The page of its project
 * has the others.
 */
export function useLeaveSession(
  { projectId }: Pick<CodeSession, "projectId">,
  isActive: boolean
): (startedIds: readonly string[]) => void {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  return (startedIds) => {
    const openId = getSessionIdFromPathname(getLocation().pathname)
    if (isActive || (openId !== undefined && startedIds.includes(openId))) {
      replace(codeRoutes.project({ projectId }))
    }
  }
}
