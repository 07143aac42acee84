import { useEffect, useState } from "react"
import type { AppRouter } from "./createAppRouter.ts"

/** One router for as long as the component lives. */
export function useRouterForMount(create: () => AppRouter): AppRouter {
  const [router] = useState(create)
  useEffect(() => () => leaveHistory(router), [router])
  return router
}

/**
 * A page that was still loading may want to lead elsewhere once it has gone. It must not load again either: led on
 * from the same place each time, it would keep the window busy for ever.
 */
function leaveHistory(router: AppRouter): void {
  const { history } = router
  history.destroy()
  history.push = () => {}
  history.replace = () => {}
  router.load = async () => {}
}
