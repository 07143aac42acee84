import { useEffect, useEffectEvent } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"

/** Tells each time that a page with waiting things opens, and how many wait there then. */
export function useTrackPageOpened(isOpen: boolean, placement: string, waitingCount: number): void {
  const { trackCodeEvent } = useCodeTelemetry()
  const report = useEffectEvent(() => {
    trackCodeEvent(
      TrackingEventName.OSKA_PAGE_OPENED,
      getPageOpenedProperties(placement, waitingCount)
    )
  })
  useEffect(() => {
    if (isOpen) report()
  }, [isOpen])
}

const getPageOpenedProperties = (placement: string, waitingCount: number) => ({
  source: placement,
  waiting_count: waitingCount
})
