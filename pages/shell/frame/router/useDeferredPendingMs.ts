import { useEffect } from "react"
import type { AppRouter } from "./createAppRouter.ts"

/** A placeholder for a shorter time only flickers. */
const pendingDelayMs = 300

/** At first there is nothing else to show, so that the placeholder comes at once; later pages take their time. */
export function useDeferredPendingMs(router: AppRouter): void {
  useEffect(() => {
    router.update({ ...router.options, defaultPendingMs: pendingDelayMs })
  }, [router])
}
