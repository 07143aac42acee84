import { useCallback } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { useLogout } from "../commands/useLogout.ts"
import { useAuthenticatedSession } from "../session/useSession.ts"

/** Where in the account's settings somebody was when the sign-in had to be renewed. */
export interface AccountReturn {
  readonly page: "profile" | "security"
  /** Whose dialog of the second factor was open. */
  readonly mfaAction?: "enable" | "disable"
}

interface StoredReturn extends AccountReturn {
  readonly userId: string
}

const storageKey = "account-return"

/**
 * Lets the person sign in again and come back. The app signs people in itself, in place of its pages, which
 * begin anew then: so the window remembers the way back.
 */
export function useSignInAgain(): (back: AccountReturn) => void {
  const logout = useLogout()
  const userId = useAuthenticatedSession().session.user.id
  return useCallback(
    (back) => {
      sessionStorage.setItem(storageKey, JSON.stringify({ ...back, userId } satisfies StoredReturn))
      logout().catch((error: unknown) => {
        sessionStorage.removeItem(storageKey)
        captureException(error)
      })
    },
    [logout, userId]
  )
}

/** The way back, if this person has asked for one. It is taken once by each part that follows it. */
export function readAccountReturn(userId: string): AccountReturn | null {
  const stored = sessionStorage.getItem(storageKey)
  if (stored === null) return null
  const back = JSON.parse(stored) as StoredReturn
  if (back.userId === userId) return back
  forgetAccountReturn()
  return null
}

export const forgetAccountReturn = (): void => sessionStorage.removeItem(storageKey)
