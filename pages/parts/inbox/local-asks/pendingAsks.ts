import { useQuery } from "@tanstack/react-query"
import { useEffect, useMemo } from "react"
import { usePageStore } from "../../../service/account-change/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  codeTrpcKeys,
  listenToNotifications,
  useCodeTRPC,
  useCodeTRPCClient
} from "../../../service/code-procedures/index.ts"
import { createPendingAskCacheUtils, queryClient } from "../../../service/query/index.ts"
import { askWrites } from "./askWrites.ts"
import { toLocalAsk, type LocalAsk } from "./localAsk.ts"

export interface PendingAsksReading {
  /** Also when they were read a moment ago. */
  readonly readsOnMount?: boolean
}

/** What agents on this machine ask now, in whatever session. */
export function usePendingAsksList({ readsOnMount = false }: PendingAsksReading = {}) {
  const { pendingAsks } = useCodeTRPC()
  useFollowPendingAsks()
  return useQuery(
    {
      ...pendingAsks.list.queryOptions({}),
      refetchOnMount: readsOnMount ? "always" : true,
      refetchOnWindowFocus: "always"
    },
    queryClient
  )
}

/** Those that still wait for the user. `open` is null until the list is there. */
export function useWaitingLocalAsks(reading: PendingAsksReading = {}) {
  const list = usePendingAsksList(reading)
  const writes = usePageStore(askWrites)
  const asks = list.data?.asks
  const open = useMemo(() => {
    if (!asks) return null
    return readLocalAsks(asks).filter(({ key }) => !writes.get(key)?.isAnswered)
  }, [asks, writes])
  return { accountScope: useAccountScope(), list, open }
}

export const readLocalAsks = (asks: Parameters<typeof toLocalAsk>[0][]): readonly LocalAsk[] =>
  asks.flatMap((ask) => toLocalAsk(ask) ?? [])

/** Another text for each person, organization and workspace. */
function useAccountScope(): string {
  const session = useSession()?.session
  return session
    ? [session.user.id, session.organization.id, session.workspace.id].join(" ")
    : "nobody"
}

/** A session that stops for an answer, or goes on, says so. */
function useFollowPendingAsks(): void {
  const client = useCodeTRPCClient()
  useEffect(() => {
    const { reloadSoon } = createPendingAskCacheUtils(codeTrpcKeys, queryClient)
    return listenToNotifications(client, {
      onNotification({ type, data }) {
        const isOfSession = type === "session_updated" || type === "session_deleted"
        // Working sessions tell of themselves all the time.
        if (
          isOfSession ? data.status === "blocked" || isListed(data.id) : type === "source_changed"
        )
          reloadSoon()
      },
      onOpenChange: (isOpen) => {
        if (isOpen) reloadSoon()
      },
      onListening: reloadSoon
    })
  }, [client])
}

const isListed = (sessionId: string): boolean =>
  queryClient
    .getQueryData(codeTrpcKeys.pendingAsks.list.queryKey({}))
    ?.asks.some((ask) => ask.sessionId === sessionId) ?? false
