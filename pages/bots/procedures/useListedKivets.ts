import { useQuery } from "@tanstack/react-query"
import { getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import type { KivetList } from "#shared/service/bots/kivets.ts"
import { queryClient } from "../../service/query/index.ts"
import { useDadiVudTRPC } from "./useDadiVudTRPC.ts"

const READ_AGAIN_MS = 10_000

export interface ListedKivetsOptions<Selected> {
  readonly enabled?: boolean
  /** What matters of the list: nothing else draws the component again. */
  readonly select?: (list: KivetList) => Selected
}

/** The user's bots, current as long as they are shown. */
export function useListedKivets<Selected = KivetList>({
  enabled = true,
  select = (list) => list as Selected
}: ListedKivetsOptions<Selected> = {}) {
  const { kivets } = useDadiVudTRPC()
  return useQuery(
    {
      ...kivets.list.queryOptions(),
      select,
      ...withPatience,
      enabled,
      refetchInterval: readAgainMs
    },
    queryClient
  )
}

/** When to read on, and never sooner than the service has said. */
export const readAgainMs = ({ state: { error } }: Failed): number =>
  Math.max(READ_AGAIN_MS, getRetryAfterMs(error) ?? 0)

/** Whoever comes back must not ask a service that wants to be left alone for a while. */
const mayAsk = ({ state: { error, errorUpdatedAt } }: Failed): boolean =>
  Date.now() >= errorUpdatedAt + (getRetryAfterMs(error) ?? 0)

interface Failed {
  readonly state: { readonly error: unknown; readonly errorUpdatedAt: number }
}

export const withPatience = {
  refetchOnMount: mayAsk,
  retryOnMount: mayAsk,
  refetchOnWindowFocus: mayAsk,
  refetchOnReconnect: mayAsk
}
