/*
 * Sends one telemetry event, with the type of the device, when the component mounts, and renders
 * nothing.
 */
import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useSivoDeviceType } from "../../../base/design-system/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"

/** Tells once for each visit that coding was opened. */
export function AppOpenedTracker(): null {
  const { trackCodeEvent } = useCodeTelemetry()
  const deviceType = useSivoDeviceType()
  const isTold = useRef(false)
  useEffect(() => {
    // The effect runs again when the device type changes, and the ref keeps that from counting as
    // another opening.
    if (isTold.current) return
    isTold.current = true
    trackCodeEvent(TrackingEventName.OSKA_APP_OPENED, { device_type: deviceType })
  }, [deviceType, trackCodeEvent])
  return null
}
