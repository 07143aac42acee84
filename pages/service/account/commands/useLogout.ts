import { useCallback } from "react"
import { useAuthenticatedSession } from "../session/useSession.ts"

/** Signs the person out, after what only that person may see has gone from this page. */
export function useLogout(): () => Promise<void> {
  const { logout } = useAuthenticatedSession()
  return useCallback(async () => {
    const { shutdownIntercom } = await import("../support-messenger/intercom.ts")
    await logout(shutdownIntercom)
  }, [logout])
}
