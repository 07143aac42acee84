import {
  codeRoutes,
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"

/** Nobody stays on the page of a session that has gone, or of one that went along. */
export function useLeaveSession(isActive: boolean): (startedIds: readonly string[]) => void {
  const { replace } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  return (startedIds) => {
    const openId = getSessionIdFromPathname(getLocation().pathname)
    if (isActive || (openId !== undefined && startedIds.includes(openId))) {
      replace(codeRoutes.home())
    }
  }
}
