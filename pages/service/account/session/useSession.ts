import type { UserSession } from "#shared/service/session.ts"
import type { SessionState } from "./SessionProvider.tsx"
import { useSessionQuery } from "./useSessionQuery.ts"

export interface SignedInSession {
  readonly session: UserSession
  readonly logout: SessionState["logout"]
}

/** Null while nobody is signed in. */
export function useSession(): SignedInSession | null {
  const { logout, session } = useSessionQuery()
  return session ? { logout, session } : null
}

/** For components that are there only for somebody who is signed in. */
export function useAuthenticatedSession(): SignedInSession {
  const signedIn = useSession()
  if (!signedIn) {
    throw new Error("useAuthenticatedSession must be used within a logged in only component")
  }
  return signedIn
}
