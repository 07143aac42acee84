import { useEffect, useRef } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import type { useRetryTurn } from "../../../../coding/session/index.ts"
import {
  useCodeTelemetry,
  type CodeTelemetryContext
} from "../../../../service/code-procedures/index.ts"
import { extractProcedureErrorDetails } from "../../../../service/query/index.ts"

interface FailedTurn {
  readonly turnId: string
  readonly errorCode: string | null
}

/** Tells once for each turn that its button was there. */
export function useTrackTurnRetry(
  failedTurn: FailedTurn | undefined,
  context: CodeTelemetryContext
): void {
  const { trackCodeEvent } = useCodeTelemetry(context)
  const rendered = useRef(new Set<string>())
  const { turnId, errorCode = null } = failedTurn ?? {}
  useEffect(() => {
    if (turnId === undefined || rendered.current.has(turnId)) return
    rendered.current.add(turnId)
    trackCodeEvent(TrackingEventName.OSKA_TURN_RETRY_RENDERED, { error_code: errorCode })
  }, [turnId, errorCode, trackCodeEvent])
}

type RetryTurn = ReturnType<typeof useRetryTurn>
type Callbacks = Parameters<RetryTurn["mutate"]>[1]

/** Says why a turn was not tried again. */
export function useTurnRetryFeedback(retryTurn: RetryTurn | undefined) {
  const t = useTranslations("Code.session.thread")
  if (!retryTurn) return undefined
  return {
    isPending: retryTurn.isPending,
    submit: (turnId: string, callbacks: Callbacks = {}) =>
      retryTurn.mutate(turnId, {
        ...callbacks,
        onError(error, ...rest) {
          const hasGoneOn = extractProcedureErrorDetails(error)?.code === "CONFLICT"
          toast.error(t(hasGoneOn ? "retry_refused" : "retry_failed"))
          callbacks.onError?.(error, ...rest)
        }
      })
  }
}
