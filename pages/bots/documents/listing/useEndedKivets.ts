/*
 * Finds bot ids in the listed documents and folders that the place has no name for, and asks the
 * server about them in one query. The answer becomes a map by bot id; without one, callers get the
 * same empty map each time.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { DocumentListAnswer } from "#shared/service/bots/documents.ts"
import { MAX_ENDED_ASKED } from "#shared/service/bots/kivets.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useDadiVudTRPC } from "../../procedures/index.ts"
import { unnamedKivetIdsOf, type Place } from "./paths.ts"

const ENDED_NAMES_STALE_MS = 5 * 60 * 1000
const NOBODY: Place["endedKivets"] = new Map()

/** Names of bots that are gone, whose documents are still there. */
export function useEndedKivets(
  place: Omit<Place, "endedKivets">,
  listing: DocumentListAnswer | undefined
): Place["endedKivets"] {
  const { kivets } = useDadiVudTRPC()
  const botIds = useMemo(() => {
    const paths = [...(listing?.forYou ?? []), ...(listing?.others ?? [])].map(({ path }) => path)
    // The answer of this hook is left out of its own question, so a name that arrives can't change
    // which ids are asked for.
    const unnamed = unnamedKivetIdsOf([...paths, ...(listing?.folders ?? [])], {
      ...place,
      endedKivets: NOBODY
    })
    // Ids past the limit are not asked about, so their bots stay out of the map.
    return unnamed.slice(0, MAX_ENDED_ASKED)
  }, [listing, place])
  const { data } = useQuery(
    {
      ...kivets.ended.queryOptions({ botIds }),
      enabled: botIds.length > 0,
      staleTime: ENDED_NAMES_STALE_MS,
      placeholderData: keepPreviousData,
      retry: 1,
      select: ({ ended }): Place["endedKivets"] => new Map(ended.map((bot) => [bot.botId, bot]))
    },
    queryClient
  )
  return data ?? NOBODY
}
