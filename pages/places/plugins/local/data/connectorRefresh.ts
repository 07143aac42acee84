import type { QueryCache } from "@tanstack/react-query"
import { useEffect } from "react"
import { useOptionalCodeTRPC } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"

/** Whoever goes to and fro does not ask each time how all connectors stand. */
const CONNECTOR_REFRESH_MS = 60_000

/** When the plugins were last read to learn how their connectors stand. */
const refreshes = new WeakMap<QueryCache, number>()

/** Connectors are connected elsewhere: on their pages, and in the browser. So it looks again on the way back. */
export function useConnectorRefresh(): void {
  const procedures = useOptionalCodeTRPC()
  useEffect(() => {
    const refresh = () => {
      if (!procedures) return
      const cache = queryClient.getQueryCache()
      const now = Date.now()
      const last = refreshes.get(cache)
      if (last !== undefined && now - last < CONNECTOR_REFRESH_MS) return
      refreshes.set(cache, now)
      // Whoever comes for the first time has just read them.
      if (last === undefined) return
      const plugins = procedures.sessionConfig.listHostPlugins.queryFilter()
      void queryClient.invalidateQueries(plugins, { cancelRefetch: false })
    }
    refresh()
    window.addEventListener("focus", refresh)
    return () => window.removeEventListener("focus", refresh)
  }, [procedures])
}

/** For whoever leaves to connect one: the way back then looks again at once. */
export const useForgetConnectorRefresh = (): (() => void) => forgetConnectorRefresh

const forgetConnectorRefresh = (): void => {
  refreshes.set(queryClient.getQueryCache(), 0)
}
