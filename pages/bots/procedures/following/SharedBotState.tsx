import { createContext, useContext, useEffect, useState, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import type { Account } from "../../../service/kept/index.ts"
import { dropOtherUsersThreadHistory } from "../history/dropOtherUsersThreadHistory.ts"
import { useDadiVudClient } from "../useDadiVudTRPC.ts"
import { BotFollower } from "./BotFollower.ts"
import type { BotView } from "./BotView.ts"
import { readLeftBot } from "./leftBots.ts"
import { useBotView } from "./useBotView.ts"
import { useRememberedBot } from "./useRememberedBot.ts"

/** The bot whose page is showing. */
export const BotIdContext = createContext(OSKA_BOT_ID)
export const useBotId = (): string => useContext(BotIdContext)

const SharedFollowerContext = createContext<BotFollower | null>(null)

/** All that stands in it follows the current bot together. */
export function DadiVudStateBoundary({
  account,
  children
}: {
  readonly account: Account
  readonly children: ReactNode
}) {
  const follower = useOwnFollower((botId) => readLeftBot(account, botId))
  useRememberedBot(follower, account)
  const userId = account.user.id
  useEffect(() => {
    // What is left of them goes another time.
    dropOtherUsersThreadHistory(userId).catch(() => {})
  }, [userId])
  return <SharedFollowerContext value={follower}>{children}</SharedFollowerContext>
}

/** With `start`, the bot begins if it doesn't run. */
export function useSharedBotState({ start }: { readonly start: boolean }): BotView {
  const follower = useContext(SharedFollowerContext)
  if (!follower) throw new Error("What shows a bot's state needs a DadiVudStateBoundary around it")
  return useBotView(follower, start ? "start" : "read")
}

/** The current bot, for this component alone. It begins if it doesn't run. */
export const useBotState = (): BotView => useBotView(useOwnFollower(), "start")

/** The same without starting it. */
export const useBotStateReadOnly = (): BotView => useBotView(useOwnFollower(), "read")

/** Another one for another bot: nothing of the last one shows. */
function useOwnFollower(recall: (botId: string) => BotStanding | null = () => null): BotFollower {
  const botId = useBotId()
  const client = useDadiVudClient()
  const [known, setKnown] = useState(() => ({
    client,
    follower: new BotFollower(botId, client, recall(botId))
  }))
  if (known.follower.botId === botId && known.client === client) return known.follower
  const follower = new BotFollower(botId, client, recall(botId))
  setKnown({ client, follower })
  return follower
}
