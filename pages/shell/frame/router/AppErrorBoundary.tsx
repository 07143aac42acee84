/*
 * Catches errors from its children, reports them and shows a screen in their place. A network
 * error gets the screen about the connection, any other the one about the account, which also lets
 * the person choose another organization. Both offer a retry and signing out.
 */
import { CatchBoundary, type ErrorComponentProps } from "@tanstack/react-router"
import { useState, type ReactNode } from "react"
import {
  AccountUnavailable,
  PreviewNetworkRequired,
  useReconnect,
  useSignOut
} from "../../../service/account/index.ts"
import { isNetworkError, queryClient } from "../../../service/query/index.ts"
import { enterContext } from "../account-switch/switchContext.ts"
import { reportAppRouteError } from "./reportAppRouteError.ts"

/** For what fails before there is a router, such as reading who is signed in. */
export function AppErrorBoundary({ children }: { readonly children: ReactNode }) {
  // The key never changes, so the boundary does not clear itself: the error stays until `reset` is
  // called.
  return (
    <CatchBoundary
      getResetKey={() => "app"}
      onCatch={reportAppRouteError}
      errorComponent={AppError}
    >
      {children}
    </CatchBoundary>
  )
}

function AppError({ error, reset }: ErrorComponentProps) {
  const [isRetrying, setIsRetrying] = useState(false)
  const reconnect = useReconnect()
  const signOut = useSignOut()
  // The steps build on each other: first the connection, then the failed queries, and only then
  // the reset. Resetting earlier would draw the children on queries still in error, and they could
  // throw again at once.
  const retry = async (): Promise<void> => {
    setIsRetrying(true)
    await reconnect()
    const failed = queryClient.getQueryCache().findAll({
      predicate: ({ state }) => state.status === "error"
    })
    // One query that fails again must not stop the others. Its error can then reach this boundary
    // anew after the reset.
    await Promise.allSettled(failed.map((query) => query.fetch()))
    setIsRetrying(false)
    reset()
  }
  const actions = {
    isRetrying,
    onRetry: () => void retry(),
    onSignOut: () => void signOut()
  }
  if (isNetworkError(error)) return <PreviewNetworkRequired {...actions} />
  return <AccountUnavailable {...actions} onOrganizationChosen={enterOtherOrganization} />
}

/**
 * The access is entered afresh after the choice, by the same call that AccountApp makes when the
 * person has been moved.
 */
const enterOtherOrganization = (): void => void enterContext()
