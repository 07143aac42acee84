import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { useBotId, type BotView } from "../../procedures/index.ts"
import { CHIEF_NAME, useChonkNames } from "./useChonkNames.ts"

/** What the current bot is called. The list has a new name first. Null as long as nobody knows. */
export function useKivetName(bot: BotView): string | null {
  const botId = useBotId()
  const listed = useChonkNames().get(botId)
  if (listed !== undefined) return listed
  if (bot.kind === "ready") return bot.state.botName
  if (bot.kind === "ended" && bot.name !== null) return bot.name
  return botId === OSKA_BOT_ID ? CHIEF_NAME : null
}
