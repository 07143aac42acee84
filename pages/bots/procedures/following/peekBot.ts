import { queryOptions, useQueries, useQuery, type QueryClient } from "@tanstack/react-query"
import type { BotStanding, BotState } from "#shared/records/bots/BotState.ts"
import { queryClient as pageQueries } from "../../../service/query/index.ts"
import type { DadiVudProcedures } from "../createDadiVudProcedures.ts"
import { useDadiVudTRPC } from "../useDadiVudTRPC.ts"
import { errorCodeOf, refusalOf } from "./botErrors.ts"

export const PEEK_READY_INTERVAL_MS = 30_000
export const PEEK_STARTING_INTERVAL_MS = 3000
export const BOT_PEEK_FRESH_MS = 10_000

/** When to look at a bot again that nobody follows. False for not at all. */
export function peekInterval(
  kind: BotStanding["kind"] | null,
  errorCode: string | null | undefined
): number | false {
  // Without an error, not even one that nobody has a code for.
  if (errorCode === undefined) return kind === "ready" && PEEK_READY_INTERVAL_MS
  if (refusalOf(errorCode) || errorCode === "PRECONDITION_FAILED") return false
  return errorCode === "SERVICE_UNAVAILABLE" ? PEEK_STARTING_INTERVAL_MS : PEEK_READY_INTERVAL_MS
}

/** How a bot stands, now and then: for whoever shows it without following it. Starts nothing. */
export function usePeekedBot(botId: string): BotStanding | null {
  const procedures = useDadiVudTRPC()
  return useQuery(peekOptions(procedures, botId), pageQueries).data ?? null
}

/** The same for several, by id: those that run. */
export function usePeekedBots(
  botIds: readonly string[]
): ReadonlyMap<string, Omit<BotState, "inbox">> {
  const procedures = useDadiVudTRPC()
  const standings = useQueries(
    { queries: botIds.map((botId) => peekOptions(procedures, botId)) },
    pageQueries
  )
  return new Map(
    standings.flatMap(({ data }, place) =>
      data?.kind === "ready" ? [[botIds[place]!, data.state] as const] : []
    )
  )
}

const peekOptions = ({ threads }: DadiVudProcedures, botId: string) =>
  queryOptions({
    ...threads.state.queryOptions({ botId }),
    refetchInterval: ({ state: { data: standing, error } }) =>
      peekInterval(standing?.kind ?? null, error ? errorCodeOf(error) : undefined)
  })

/** The bot as somebody has just looked at it, or looks now. Null when nobody does, and unless it runs. */
export async function peekedBot(
  queryClient: QueryClient,
  { threads }: DadiVudProcedures,
  botId: string
): Promise<Extract<BotStanding, { readonly kind: "ready" }> | null> {
  const options = threads.state.queryOptions({ botId })
  const known = queryClient.getQueryState(options.queryKey)
  const isFresh = known !== undefined && Date.now() - known.dataUpdatedAt < BOT_PEEK_FRESH_MS
  if (!isFresh && known?.fetchStatus !== "fetching") return null
  const standing = await queryClient
    .fetchQuery({ ...options, staleTime: BOT_PEEK_FRESH_MS, retry: false })
    .catch(() => null)
  return standing?.kind === "ready" ? standing : null
}
