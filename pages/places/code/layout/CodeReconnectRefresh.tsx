import { useEffect, useRef } from "react"
import { useCodeConnection } from "../../../coding/session/index.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Reads everything again that was missed while the code service was out of reach. */
export function CodeReconnectRefresh(): null {
  const isOnline = useCodeConnection().status === "online"
  const wasOnline = useRef(true)
  useEffect(() => {
    if (isOnline && !wasOnline.current)
      void queryClient.invalidateQueries(codeTrpcKeys.pathFilter())
    wasOnline.current = isOnline
  }, [isOnline])
  return null
}
