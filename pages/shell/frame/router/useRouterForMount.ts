import { useEffect, useState } from "react"
import type { AppRouter } from "./createAppRouter.ts"

/** One router for as long as the component lives. */
export function useRouterForMount(create: () => AppRouter): AppRouter {
  const [router] = useState(create)
  useEffect(() => () => leaveHistory(router), [router])
  return router
}

/** A page that was still loading may want to lead elsewhere once it has gone. */
function leaveHistory({ history }: AppRouter): void {
  history.destroy()
  history.push = () => {}
  history.replace = () => {}
}
