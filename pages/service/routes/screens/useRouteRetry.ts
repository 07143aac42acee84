import { useRouter } from "@tanstack/react-router"
import { useState } from "react"
import { useReconnect } from "../../account/index.ts"

export interface RouteRetry {
  readonly isRetrying: boolean
  readonly retry: () => void
}

/** Loads everything of the current address again. `reset` then lets the page be drawn again. */
export function useRouteRetry(reset: () => void): RouteRetry {
  const router = useRouter()
  const reconnect = useReconnect()
  const [isRetrying, setIsRetrying] = useState(false)
  const retry = async (): Promise<void> => {
    setIsRetrying(true)
    await reconnect()
    // Should it fail again, the page says so itself.
    await router.invalidate().catch(() => {})
    setIsRetrying(false)
    reset()
  }
  return { isRetrying, retry: () => void retry() }
}
