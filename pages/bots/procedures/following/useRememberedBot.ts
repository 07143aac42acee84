import { useEffect } from "react"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { BotStandingSchema } from "#shared/records/bots/BotState.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { createThrottle } from "../history/createThrottle.ts"
import {
  readThreadHistory,
  saveThreadHistory,
  threadHistoryPlace
} from "../history/threadHistoryCache.ts"
import type { BotFollower } from "./BotFollower.ts"
import { noteLeftBot, readLeftBot } from "./leftBots.ts"

const SAVE_AFTER_MS = 2000
/** So long the service may take to tell how a bot stands before the page shows how it stood. */
const PATIENCE_MS = 1000

/** While the service can't be asked, a bot's page shows what it had: its threads are on this machine, too. */
export function useRememberedBot(follower: BotFollower, account: Account): void {
  useEffect(() => {
    // Beside the bot's threads, and it goes with them.
    const place = threadHistoryPlace(account, follower.botId, "")
    const throttle = createThrottle(SAVE_AFTER_MS)
    // Put off until the next account is there, it would bring back what this one has left.
    const forget = keepForAccount({ stop: throttle.drop })
    let remembered = readLeftBot(account, follower.botId)
    let isPatient = true
    const recall = (): void => {
      if (remembered && (!isPatient || follower.getSnapshot().hasFailed))
        follower.recall(remembered)
    }
    const timer = setTimeout(() => {
      isPatient = false
      recall()
    }, PATIENCE_MS)
    const stopHearing = follower.subscribe(() => {
      const { standing } = follower.getSnapshot()
      noteLeftBot(account, follower.botId, follower.getSnapshot())
      if (!standing) recall()
      else if (standing.kind === "ready" && standing !== remembered) {
        throttle.schedule(() => {
          // Without it the next visit waits for the service.
          saveThreadHistory(place, JSON.stringify(standing)).catch(() => {})
        })
      }
    })
    const read = async (): Promise<void> => {
      const record = await readThreadHistory(place)
      const known = typeof record === "string" ? parseJson(record) : null
      remembered = BotStandingSchema.safeParse(known).data ?? remembered
      recall()
    }
    read().catch(() => {})
    return () => {
      remembered = null
      clearTimeout(timer)
      stopHearing()
      throttle.flush()
      forget()
    }
  }, [follower, account])
}
