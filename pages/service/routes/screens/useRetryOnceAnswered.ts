import { useEffect, useEffectEvent } from "react"
import { serviceSilence } from "../../query/index.ts"

/** A little longer than it takes to call the service silent. */
const shortLossMs = 6000

/** People come back from a tunnel to the page that they had asked for, not to one without a connection. */
export function useRetryOnceAnswered(retry: () => void): void {
  const retryIfAnswered = useEffectEvent(() => {
    if (!serviceSilence.isSilent()) retry()
  })
  useEffect(() => {
    const stop = serviceSilence.subscribe(() => retryIfAnswered())
    const timer = setTimeout(() => retryIfAnswered(), shortLossMs)
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [])
}
