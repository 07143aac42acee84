import { kivetActivityOf } from "../summaries/summaries.ts"
import { activeChonkState, type ChonkState } from "./chonkState.ts"
import type { SummarizedBot } from "./useBotWithExpectedTurn.ts"
import { useNow } from "./useNow.ts"

/** The face of a bot that is followed. Null while nobody knows. */
export function chonkStateOfBot(bot: SummarizedBot, now: number): ChonkState | null {
  switch (bot.kind) {
    case "ready": {
      const { state, summary, connection } = bot
      if (connection.kind === "lost") return "blocked"
      if (state.hireStatus === "draft") return "draft"
      const { activity, lastActiveAt } = kivetActivityOf(state)
      // A turn that was just asked for counts before the service tells of it.
      const isWorking = summary.status === "working"
      return activeChonkState(
        {
          waiting: summary.waiting,
          activity: activity ?? (isWorking ? "working" : null),
          lastActiveAt
        },
        now
      )
    }
    case "not_started":
      return "idle"
    case "starting":
      return null
    case "stopped":
    case "ended":
      return "asleep"
    case "start_failed":
    case "unavailable":
      return "blocked"
    case "refused":
      return "unavailable"
    default:
      return bot satisfies never
  }
}

/** The same as time passes: bots fall asleep. */
export const useChonkStateOfBot = (bot: SummarizedBot): ChonkState | null =>
  chonkStateOfBot(bot, useNow())
