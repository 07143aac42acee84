import { useQuery, type QueryClient } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import { queryClient } from "../../../service/query/index.ts"
import type { BotSummary } from "../summaries/summaries.ts"

/** A service that has said nothing of a turn by then has begun none. */
export const EXPECTED_TURN_MS = 15_000

/** With the page's copies, so that the next account finds none of it. */
const keyOf = (botId: string) => ["bots", "expected turn", botId] as const

/** Somebody has just told this bot something: it is about to work. */
export const markExpectedTurn = (
  cache: Pick<QueryClient, "setQueryData">,
  botId: string,
  now: number
): void => void cache.setQueryData(keyOf(botId), now + EXPECTED_TURN_MS)

/** The service has told of the turn. */
export const forgetExpectedTurn = (botId: string): void =>
  void queryClient.setQueryData(keyOf(botId), 0)

export function useTurnExpected(botId: string): boolean {
  const { data: until = 0 } = useQuery(
    { queryKey: keyOf(botId), queryFn: () => 0, enabled: false, staleTime: Infinity },
    queryClient
  )
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const timer = setTimeout(
      () => setNow(Math.max(until, Date.now())),
      Math.max(0, until - Date.now())
    )
    return () => clearTimeout(timer)
  }, [until])
  return until > now
}

export const summaryWithExpectedTurn = (summary: BotSummary, isExpected: boolean): BotSummary =>
  isExpected && summary.status !== "working" ? { ...summary, status: "working" } : summary
