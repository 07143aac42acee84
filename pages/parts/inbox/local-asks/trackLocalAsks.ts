/*
 * Sends one telemetry event for the asks in view, when the set of their keys changes.
 */
import { useEffect, useEffectEvent } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"
import type { LocalAsk } from "./localAsk.ts"
import { getLocalRequestViewedProperties } from "./localRequestProperties.ts"

/** Reports which kinds of asks somebody has seen, again when others have come. */
export function useTrackLocalAsksViewed(
  listed: readonly LocalAsk[],
  listGap: string | null,
  placement: string
): void {
  const { trackCodeEvent } = useCodeTelemetry()
  // As an effect event it reads the latest gap and placement, yet a change of these alone sends
  // nothing.
  const report = useEffectEvent(() => {
    const kinds = listed.map(({ kind }) => kind)
    trackCodeEvent(
      TrackingEventName.OSKA_REQUEST_VIEWED,
      getLocalRequestViewedProperties(kinds, listGap, placement)
    )
  })
  // Text compares by value, so a new array with the same asks does not report again. An empty list
  // gives "" and stays silent.
  const keys = listed.map(({ key }) => key).join("\n")
  useEffect(() => {
    if (keys !== "") report()
  }, [keys])
}
