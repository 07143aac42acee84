/*
 * Catches what its children throw while rendering, reports it and shows an offline or an error
 * screen in their place. The reset key is constant, so it is the screen's retry that brings the
 * children back: it fetches the failed queries again and then resets the boundary.
 */
import { CatchBoundary, type ErrorComponentProps } from "@tanstack/react-router"
import { useState, type ReactNode } from "react"
import { isNetworkError, queryClient } from "../../query/index.ts"
import { RouteErrorScreen, RouteOfflineScreen } from "../../routes/index.ts"
import { reportAppRouteError } from "./reportAppRouteError.ts"

/** For what fails before there is a router, such as reading who is signed in. */
export function AppErrorBoundary({ children }: { readonly children: ReactNode }) {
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
  const retry = async (): Promise<void> => {
    setIsRetrying(true)
    const failed = queryClient.getQueryCache().findAll({
      predicate: ({ state }) => state.status === "error"
    })
    // allSettled doesn't reject, so a query that fails again can't keep the boundary from
    // resetting; the children then render and may throw anew.
    await Promise.allSettled(failed.map((query) => query.fetch()))
    setIsRetrying(false)
    reset()
  }
  const Screen = isNetworkError(error) ? RouteOfflineScreen : RouteErrorScreen
  return (
    <div className="flex h-dvh flex-col bg-default pt-titlebar">
      <Screen isRetrying={isRetrying} onRetry={() => void retry()} />
    </div>
  )
}
