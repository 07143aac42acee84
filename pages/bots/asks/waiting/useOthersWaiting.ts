import { useContext } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { ChiefWaitingContext } from "../../faces/index.ts"
import { useListedKivets } from "../../procedures/index.ts"
import { waitingOfKivets } from "./waitingOfKivets.ts"

/** How much waits at all other bots than this one, and the list of all. */
export function useOthersWaiting(botId: string) {
  const chonks = useListedKivets().data?.kivets ?? []
  // Newer than the list.
  const ofChief = useContext(ChiefWaitingContext)
  const others = chonks
    .filter((chonk) => chonk.botId !== botId)
    .map((chonk) =>
      chonk.botId === OSKA_BOT_ID && ofChief !== null ? { ...chonk, waiting: ofChief } : chonk
    )
  return { elsewhere: waitingOfKivets({ kivets: others }), chonks }
}
