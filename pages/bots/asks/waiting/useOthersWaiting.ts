import { useContext } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { ChiefWaitingContext } from "../../faces/index.ts"
import { useListedKivets } from "../../procedures/index.ts"
import { waitingOfKivets } from "./waitingOfKivets.ts"

/** How much waits at all other bots than this one, and the list of all. */
export function useOthersWaiting(botId: string) {
  const chonks = useListedKivets().data?.kivets ?? []
  // Newer than the list. Null on the chief's own page.
  const ofChief = useContext(ChiefWaitingContext)
  const others = chonks.filter(
    (chonk) => chonk.botId !== botId && (ofChief === null || chonk.botId !== OSKA_BOT_ID)
  )
  return { elsewhere: waitingOfKivets({ kivets: others }) + (ofChief ?? 0), chonks }
}
