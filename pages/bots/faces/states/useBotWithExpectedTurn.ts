import { useCallback, useEffect, useMemo } from "react"
import { queryClient } from "../../../service/query/index.ts"
import { useBotId, type BotView } from "../../procedures/index.ts"
import { toBotSummary, type BotSummary } from "../summaries/summaries.ts"
import {
  forgetExpectedTurn,
  markExpectedTurn,
  summaryWithExpectedTurn,
  useTurnExpected
} from "./expectedTurns.ts"
import { useNow } from "./useNow.ts"

/** A bot that is followed, with its numbers. */
export type SummarizedBot =
  | Exclude<BotView, { readonly kind: "ready" }>
  | (Extract<BotView, { readonly kind: "ready" }> & { readonly summary: BotSummary })

/** Tells that this bot was just given something to do. */
export const useExpectTurn = (botId: string): (() => void) =>
  useCallback(() => markExpectedTurn(queryClient, botId, Date.now()), [botId])

/** The current bot with its numbers. What was just asked of it counts at once. */
export function useBotWithExpectedTurn(bot: BotView): SummarizedBot {
  const botId = useBotId()
  const isExpected = useTurnExpected(botId)
  const now = useNow()
  const summarized = useMemo((): SummarizedBot => {
    if (bot.kind !== "ready") return bot
    return { ...bot, summary: toBotSummary(bot.state, now) }
  }, [bot, now])
  const isReported = summarized.kind === "ready" && summarized.summary.status === "working"
  useEffect(() => {
    if (isReported) forgetExpectedTurn(botId)
  }, [isReported, botId])
  return useMemo(() => {
    if (summarized.kind !== "ready") return summarized
    const summary = summaryWithExpectedTurn(summarized.summary, isExpected)
    return summary === summarized.summary ? summarized : { ...summarized, summary }
  }, [summarized, isExpected])
}
