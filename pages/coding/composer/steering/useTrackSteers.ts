import { useEffect, useEffectEvent, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import {
  useCodeTelemetry,
  type CodeTelemetryContext
} from "../../../service/code-procedures/index.ts"
import type { RenderedSessionState } from "../../session/index.ts"
import { collectDoneSteers, collectPendingSteers, type PendingSteers } from "./pendingSteers.ts"

/** Tells how long an agent takes to hear what is said to it while it works. */
export function useTrackSteers(
  state: RenderedSessionState | null,
  context: CodeTelemetryContext
): void {
  const { trackCodeEvent } = useCodeTelemetry(context)
  const previous = useRef<PendingSteers>(undefined)
  const update = useEffectEvent((activeTurn: CodeSessionState["activeTurn"]) => {
    const current = collectPendingSteers({ activeTurn, messages: state?.messages ?? [] })
    for (const { properties } of collectDoneSteers(previous.current, current, Date.now())) {
      trackCodeEvent(TrackingEventName.OSKA_STEER_DONE, properties)
    }
    previous.current = current
  })
  const activeTurn = state?.activeTurn
  // Each word of an answer changes the messages, and none of them the turn.
  useEffect(() => update(activeTurn), [activeTurn])
}
