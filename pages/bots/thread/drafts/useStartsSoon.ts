import { useEffect, useEffectEvent } from "react"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudTRPC } from "../../procedures/index.ts"

/** A bot that the list doesn't have yet was taken on a moment ago: the list is asked for at once. */
export function useStartsSoon(isMissing: boolean, onAsk: (at: number) => void): void {
  const { kivets } = useDadiVudTRPC()
  const ask = useEffectEvent(() => {
    onAsk(Date.now())
    void queryClient.invalidateQueries(kivets.list.queryFilter())
  })
  useEffect(() => {
    if (isMissing) ask()
  }, [isMissing])
}
