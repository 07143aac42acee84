import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { queryClient } from "../../../service/query/index.ts"
import {
  DadiVudProvider,
  readAgainMs,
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

/** What the projects ask that bots share with people. */
function useWaitingOfProjects(): number {
  const { projectInbox } = useDadiVudTRPC()
  const { data } = useQuery(
    {
      ...projectInbox.list.queryOptions({ projectId: null }),
      ...withPatience,
      select: ({ asks }) => asks.filter(({ settled }) => !settled).length,
      refetchInterval: readAgainMs
    },
    queryClient
  )
  return data ?? 0
}
