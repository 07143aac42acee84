import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  DadiVudProvider,
  useDadiVudTRPC,
  useListedKivets,
  withPatience
} from "../../procedures/index.ts"
import { waitingOfKivets } from "./waitingOfKivets.ts"

export interface WaitingKivetsProps {
  /** Keep the same one. */
  readonly onCount: (count: number) => void
}

/** Tells how many asks of bots and their projects wait for their user. */
export const WaitingKivets = (props: WaitingKivetsProps) => (
  <DadiVudProvider>
    <Counter {...props} />
  </DadiVudProvider>
)

function Counter({ onCount }: WaitingKivetsProps) {
  const ofKivets = useListedKivets({ select: waitingOfKivets }).data ?? 0
  const count = ofKivets + useWaitingOfProjects()
  useEffect(() => {
    onCount(count)
    return () => onCount(0)
  }, [count, onCount])
  return null
}

const READ_AGAIN_MS = 10_000

/** What the projects ask that bots share with people. */
function useWaitingOfProjects(): number {
  const { projectInbox } = useDadiVudTRPC()
  const { data } = useQuery(
    {
      ...projectInbox.list.queryOptions({ projectId: null }),
      ...withPatience,
      select: ({ asks }) => asks.filter(({ settled }) => !settled).length,
      refetchInterval: ({ state }) => Math.max(READ_AGAIN_MS, getRetryAfterMs(state.error) ?? 0)
    },
    queryClient
  )
  return data ?? 0
}
