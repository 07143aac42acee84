import { useMemo } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { toEntries } from "../inbox/kivetEntries.ts"
import { useAllInbox } from "../inbox/useAllInbox.ts"
import { useAnswerConnected } from "../inbox/useAnswerConnected.ts"
import { useInbox } from "../inbox/useInbox.ts"
import { chiefSetupsOf } from "../words/tray.ts"
import { toTrayAsk, type TrayAsk } from "./trayAsks.ts"

interface TrayOwner {
  readonly botId: string
  readonly botName: string
  /** Null: the bot's own thread. */
  readonly threadId: string | null
  /** Null where all that waits is shown elsewhere. */
  readonly inbox: readonly InboxItem[] | null
  /** Milliseconds since the epoch. */
  readonly now: number
}

/** What a bot has put before its user. In its own thread the chief also speaks for bots that are still being set up. */
export function useTrayAsks({
  botId,
  botName,
  threadId,
  inbox,
  now
}: TrayOwner): readonly TrayAsk[] {
  const isChief = botId === OSKA_BOT_ID && threadId === null
  const { data } = useAllInbox(null, { isEnabled: isChief && inbox !== null }).all
  const { writes, answer } = useInbox(now)
  const asks = useMemo(() => {
    if (!inbox) return []
    const own = inbox.map((item) => toTrayAsk(botId, botName, item))
    if (!isChief || !data) return own
    const setups = chiefSetupsOf(
      toEntries(data, () => ""),
      { now, chonks: data.chonks }
    )
    return [...own, ...setups.asks.map((ask) => toTrayAsk(ask.botId, ask.chonkName, ask.item))]
  }, [inbox, botId, botName, isChief, data, now])
  useAnswerConnected(
    asks,
    writes,
    (ask, given) => void answer(ask.item.inboxItemId, given, ask.botId)
  )
  return asks
}
