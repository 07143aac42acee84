import { useEffect } from "react"
import { DadiVudProvider, useListedKivets } from "../../procedures/index.ts"
import { waitingOfKivets } from "./waitingOfKivets.ts"

export interface WaitingKivetsProps {
  /** Keep the same one. */
  readonly onCount: (count: number) => void
}

/** Tells how many asks of bots wait for their user. */
export const WaitingKivets = (props: WaitingKivetsProps) => (
  <DadiVudProvider>
    <Counter {...props} />
  </DadiVudProvider>
)

function Counter({ onCount }: WaitingKivetsProps) {
  const count = useListedKivets({ select: waitingOfKivets }).data ?? 0
  useEffect(() => {
    onCount(count)
    return () => onCount(0)
  }, [count, onCount])
  return null
}
