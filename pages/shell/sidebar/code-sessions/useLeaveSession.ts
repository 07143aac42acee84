import type { CodeSession } from "#shared/service/code/sessions.ts"
import { getSessionHome } from "../../../coding/session-lists/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"

/**
 * Nobody stays on the page of a session that has gone, or of one that went along. The page that it belongs
 * to has the others.
 */
export function useLeaveSession(
  session: Pick<CodeSession, "projectId" | "agentName">,
  isActive: boolean
): (startedIds: readonly string[]) => void {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  return (startedIds) => {
    const openId = getSessionIdFromPathname(getLocation().pathname)
    if (isActive || (openId !== undefined && startedIds.includes(openId))) {
      replace(getSessionHome(session))
    }
  }
}
