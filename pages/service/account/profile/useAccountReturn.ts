import { useEffect, useEffectEvent } from "react"
import { useAuthenticatedSession } from "../session/useSession.ts"
import { forgetAccountReturn, readAccountReturn, type AccountReturn } from "./signInAgain.ts"

/** Opens the page of the account's settings to which the person has come back. */
export function useAccountReturn(open: (page: AccountReturn["page"]) => void): void {
  const userId = useAuthenticatedSession().session.user.id
  const goOn = useEffectEvent(open)
  useEffect(() => {
    const back = readAccountReturn(userId)
    if (!back) return
    // What was open on the page is the page's own to open.
    if (!back.mfaAction) forgetAccountReturn()
    goOn(back.page)
  }, [userId])
}
