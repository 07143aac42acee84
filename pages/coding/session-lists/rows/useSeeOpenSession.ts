import { useEffect, useEffectEvent, useRef } from "react"
import { tracksUnseen } from "#shared/service/code/tracksUnseen.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  getSessionIdFromPathname,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { openSessionPage } from "../actions/openSessionPages.ts"
import { useSessionChanges } from "../actions/useSessionActions.tsx"
import { useListedSessions } from "../lists/useListedSessions.ts"
import { isSessionHeldUnseen, releaseHeldUnseenSession } from "./heldUnseen.ts"

/** Whether sessions of the cloud tell if they were looked at. */
export const useIsUnseenEnabled = (): boolean =>
  useSession()?.session.organization.featureFlags["code_unseen_sessions"] !== false

/** What the user has open in a window that they look at is seen, unless they have marked it as unread. */
export function useSeeOpenSession(): void {
  const openId = useAppNavigationSelector(({ pathname }) => getSessionIdFromPathname(pathname))
  const session = useListedSessions().find(({ id }) => id === openId)
  const changes = useSessionChanges()
  const isUnseenEnabled = useIsUnseenEnabled()
  const told = useRef<string | null>(null)
  useEffect(() => {
    if (openId === undefined) return undefined
    told.current = null
    const close = openSessionPage(openId)
    return () => {
      close()
      releaseHeldUnseenSession(openId)
    }
  }, [openId])

  const isNews = session?.isUnseen === true && tracksUnseen(session, isUnseenEnabled)
  const news = isNews ? `${session.id} ${session.bumpedAt}` : null
  const see = useEffectEvent(() => {
    // A service that does not take it is not asked again and again.
    if (!session || news === told.current || !document.hasFocus()) return
    if (isSessionHeldUnseen(session.id)) return
    told.current = news
    void changes.see(session)
  })
  useEffect(() => {
    if (news === null) return undefined
    see()
    const hear = () => see()
    addEventListener("focus", hear)
    return () => removeEventListener("focus", hear)
  }, [news])
}
