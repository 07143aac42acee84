/*
 * Gathers the client environment, the console call and a small `extra` object, and hands them
 * through one context to the pages below, which read them without props.
 */
import { useMemo, type ReactNode } from "react"
import { useAuthenticatedSession } from "../session/useSession.ts"
import { useAppName } from "../settings/useAppName.ts"
import { useClientEnvironment } from "../settings/useClientEnv.ts"
import { AnviloSharedProvider } from "./AnviloSharedProvider.tsx"
import { callDashboard } from "./callDashboard.ts"

/** Stands around all of the signed-in person's account and settings pages. */
export function AccountPagesProvider({ children }: { readonly children: ReactNode }) {
  const { country } = useAuthenticatedSession().session.user
  const appName = useAppName()
  // An empty or missing country leaves `userCountry` out altogether. The memo matters because the
  // provider below memoizes on `extra`: a new object at each render would rerender its consumers.
  const extra = useMemo(
    () => ({ appName, ...(country && { userCountry: country }) }),
    [appName, country]
  )
  return (
    <AnviloSharedProvider
      env={useClientEnvironment()}
      callDashboardFromClient={callDashboard}
      extra={extra}
    >
      {children}
    </AnviloSharedProvider>
  )
}
