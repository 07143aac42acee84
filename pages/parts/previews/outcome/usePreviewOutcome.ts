/*
 * Reports a single outcome per mounted preview. A ref remembers that something was told, so
 * whichever comes first wins: the caller's outcome or the unmount.
 */
import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { outcomeProperties, type PreviewOutcome } from "./PreviewOutcome.ts"

/** Tells once what became of opening a file. Whoever leaves before has cancelled it. */
export function usePreviewOutcome(): (outcome: PreviewOutcome) => void {
  const isTold = useRef(false)
  const tell = useSivoStableCallback((outcome: PreviewOutcome) => {
    if (isTold.current) return
    isTold.current = true
    track(TrackingEventName.OSKA_FILE_PREVIEW_OPENED, outcomeProperties(outcome))
  })
  // Runs on unmount. After a success or an error the ref turns this into nothing.
  useEffect(() => () => tell({ status: "cancelled" }), [tell])
  return tell
}
