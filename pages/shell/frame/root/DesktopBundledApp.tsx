import {
  SessionProvider,
  SignedOutSignIn,
  useAuthSnapshot,
  useSignOut
} from "../../../service/account/index.ts"
import { SignedInApp } from "../router/SignedInApp.tsx"

/** The sign-in screen, or the app. Who only moves to another organization stays in the app. */
export function DesktopBundledApp() {
  const { status, organizationChoice } = useAuthSnapshot()
  const signOut = useSignOut()
  if (status === "signed_out" && !organizationChoice.isSwitching) return <SignedOutSignIn />
  return (
    <SessionProvider isAuthenticated logout={signOut}>
      <SignedInApp />
    </SessionProvider>
  )
}
