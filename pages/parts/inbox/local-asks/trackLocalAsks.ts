import { useEffect } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"
import type { LocalAsk } from "./localAsk.ts"

/** Reports which kinds of asks somebody has seen, again when others have come. */
export function useTrackLocalAsksViewed(listed: readonly LocalAsk[], placement: string): void {
  const { trackCodeEvent } = useCodeTelemetry()
  const report = useSivoStableCallback(() => {
    const count = (kind: LocalAsk["kind"]) => listed.filter((local) => local.kind === kind).length
    trackCodeEvent(TrackingEventName.OSKA_REQUEST_VIEWED, {
      source: placement,
      request_count: listed.length,
      approval_count: count("approval"),
      user_input_count: count("user_input")
    })
  })
  const keys = listed.map(({ key }) => key).join("\n")
  useEffect(() => {
    if (keys !== "") report()
  }, [keys, report])
}
