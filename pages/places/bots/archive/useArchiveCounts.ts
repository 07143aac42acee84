import { useQuery } from "@tanstack/react-query"
import type { BotStanding } from "#shared/records/bots/BotState.ts"
import { readInbox } from "#shared/records/bots/InboxItem.ts"
import { useHasLastedFor } from "../../../base/wake/index.ts"
import { useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { archiveCountsOf, NOTHING_IN_HAND, type ArchiveCounts } from "./archiveCounts.ts"

/** Nobody waits longer to be told what can't be told. */
const MAX_WAIT_MS = 6000

export interface KnownCounts {
  /** Null while they are read, and when they can't be. */
  readonly counts: ArchiveCounts | null
  readonly isLoading: boolean
}

/** What a bot has in hand now, as long as somebody wants to know. */
export function useArchiveCounts(botId: string, isWanted: boolean): KnownCounts {
  const { threads } = useDadiVudTRPC()
  const { data, isError } = useQuery(
    {
      ...threads.state.queryOptions({ botId }),
      enabled: isWanted,
      retry: false,
      // What it had in hand yesterday would be the wrong thing to agree to.
      gcTime: 0,
      select: countsOf
    },
    queryClient
  )
  const isWaiting = isWanted && data === undefined && !isError
  const isOverdue = useHasLastedFor(isWaiting, MAX_WAIT_MS)
  return { counts: (isWanted && data) || null, isLoading: isWaiting && !isOverdue }
}

/** A bot that doesn't run has nothing in hand. */
const countsOf = (standing: BotStanding): ArchiveCounts =>
  standing.kind === "ready"
    ? archiveCountsOf({ ...standing.state, inbox: readInbox(standing.state.inbox) }, Date.now())
    : NOTHING_IN_HAND
