import { useEffect } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { liveChonkOf, useNow, withLiveChonk } from "../../../bots/faces/index.ts"
import { useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** Lists of all bots say of this one what its page knows, and not what they read some seconds ago. */
export function useListLiveChonk(botId: string, state: BotStateView | null): void {
  const { kivets } = useDadiVudTRPC()
  const now = useNow()
  useEffect(() => {
    if (!state) return
    const live = liveChonkOf(state, now)
    queryClient.setQueryData(kivets.list.queryKey(), (list) => {
      if (!list) return list
      const merged = withLiveChonk(list.kivets, botId, live)
      return merged === list.kivets ? list : { ...list, kivets: [...merged] }
    })
  }, [botId, state, now, kivets])
}
