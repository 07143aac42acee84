import { useQuery } from "@tanstack/react-query"
import { useEffect, useRef, useState } from "react"
import { coalescedReload, queryClient } from "../../../service/query/index.ts"
import {
  useDadiVudTRPC,
  readAgainMs,
  useListedKivets,
  withPatience
} from "../../procedures/index.ts"

/**
 * What all bots have put before their user, and the bots. Read again when something about one has changed,
 * and for each ask that the page is opened for: `isAwaited` tells that this isn't done yet.
 */
export function useAllInbox(openKey: string | null, { isEnabled = true } = {}) {
  const { inbox } = useDadiVudTRPC()
  const all = useQuery(
    {
      ...inbox.all.queryOptions(),
      ...withPatience,
      enabled: isEnabled,
      // Bots tell of their changes, but nobody tells that the list can be read again.
      refetchInterval: (query) => query.state.error !== null && readAgainMs(query)
    },
    queryClient
  )
  const kivets = useListedKivets({ enabled: isEnabled }).data?.kivets
  // Of a slow service the list would never arrive if each change began anew.
  const [{ flush }] = useState(() =>
    coalescedReload(() => queryClient.invalidateQueries(inbox.all.pathFilter()))
  )
  const known = useRef(kivets)
  useEffect(() => {
    // The query keeps its record for as long as all rows are the same.
    if (known.current && kivets !== known.current) flush()
    known.current = kivets
  }, [flush, kivets])

  const [readFor, setReadFor] = useState(openKey)
  const { refetch } = all
  useEffect(() => {
    if (openKey !== readFor) void refetch().then(() => setReadFor(openKey))
  }, [openKey, readFor, refetch])
  return { all, kivets, isAwaited: all.isFetching || openKey !== readFor }
}

/** For whatever is about to lead to the inbox. */
export function usePrefetchAllInbox(): () => void {
  const { inbox } = useDadiVudTRPC()
  return () => void queryClient.prefetchQuery(inbox.all.queryOptions())
}
