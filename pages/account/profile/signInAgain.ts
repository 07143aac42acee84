import { useCallback } from "react"
import { captureException } from "../../telemetry/index.ts"
import { useLogout } from "../commands/useLogout.ts"

/** Says where in the account's settings the person was when the sign-in had to be renewed. */
export const ACCOUNT_RETURN_SEARCH_PARAM = "account"
/** Says which dialog of the second factor was open. */
export const MFA_ACTION_SEARCH_PARAM = "mfa"

export interface AccountReturn {
  readonly page: "profile" | "security"
  readonly mfaAction?: string
}

/** The page of the account's settings to which somebody has come back; the address forgets it. */
export function takeAccountReturn(): AccountReturn["page"] | null {
  const url = new URL(location.href)
  const page = url.searchParams.get(ACCOUNT_RETURN_SEARCH_PARAM)
  if (page === null) return null
  url.searchParams.delete(ACCOUNT_RETURN_SEARCH_PARAM)
  history.replaceState(history.state, "", url)
  return page === "profile" || page === "security" ? page : null
}

/**
 * Lets the person sign in again and come back. The app signs people in itself, in place of its pages, and
 * leaves the address alone: so the address carries the way back.
 */
export function useSignInAgain(): (back: AccountReturn) => void {
  const logout = useLogout()
  return useCallback(
    ({ page, mfaAction }) => {
      const url = new URL(location.href)
      url.searchParams.set(ACCOUNT_RETURN_SEARCH_PARAM, page)
      if (mfaAction) url.searchParams.set(MFA_ACTION_SEARCH_PARAM, mfaAction)
      history.replaceState(history.state, "", url)
      logout().catch((error: unknown) => captureException(error))
    },
    [logout]
  )
}
