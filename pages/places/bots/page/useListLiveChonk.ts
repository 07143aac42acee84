import { useEffect } from "react"
import { liveChonkOf, useNow, withLiveChonk } from "../../../bots/faces/index.ts"
import { useDadiVudTRPC, type BotView } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { withKivet } from "../profile/shownKivets.ts"

/** Lists of all bots say of this one what its page knows, and not what they read some seconds ago. */
export function useListLiveChonk(botId: string, bot: BotView): void {
  const { kivets } = useDadiVudTRPC()
  const now = useNow()
  const state = bot.kind === "ready" && !bot.isRecalled ? bot.state : null
  useEffect(() => {
    if (!state) return
    const live = liveChonkOf(state, now)
    queryClient.setQueryData(kivets.list.queryKey(), (list) => {
      if (!list) return list
      const merged = withLiveChonk(list.kivets, botId, live)
      return merged === list.kivets ? list : { ...list, kivets: [...merged] }
    })
  }, [botId, state, now, kivets])
  const name =
    state && bot.kind === "ready" && bot.connection.kind === "live" ? bot.state.botName : null
  // Only when it changes: one that is on its way to the service stands in the list already.
  useEffect(() => {
    if (name === null) return
    queryClient.setQueryData(kivets.list.queryKey(), (list) =>
      withKivet(list, botId, (kivet) => ({ ...kivet, name }))
    )
  }, [botId, name, kivets])
}
