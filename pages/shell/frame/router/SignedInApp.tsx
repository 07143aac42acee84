import { Suspense, useEffect } from "react"
import {
  forgetAccountCopies,
  rebuildForAccount,
  useIsRebuilding
} from "../../../service/account-change/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { AccountApp } from "./AccountApp.tsx"
import { AppErrorBoundary } from "./AppErrorBoundary.tsx"
import { rememberPlace } from "./placeLeft.ts"
import { ServiceSilenceNotice } from "./ServiceSilenceNotice.tsx"
import { WindowPending } from "./WindowPending.tsx"

/** While the page changes the account, neither the old one nor the new one is to be seen. */
export function SignedInApp() {
  const isRebuilding = useIsRebuilding()
  // Whoever signs in next begins with nothing of this account.
  useEffect(
    () => () => {
      rememberPlace(null)
      void rebuildForAccount(queryClient)
      forgetAccountCopies()
    },
    []
  )
  if (isRebuilding) return <WindowPending />
  return (
    <AppErrorBoundary>
      <ServiceSilenceNotice />
      <Suspense fallback={<WindowPending />}>
        <AccountApp />
      </Suspense>
    </AppErrorBoundary>
  )
}
