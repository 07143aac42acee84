import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { useCodeTelemetry, type CodeTelemetryContext } from "../../service/code-procedures/index.ts"

type RequestKind = "approval" | "question"

export interface RequestPlace extends CodeTelemetryContext {
  /** Where it was answered. */
  readonly source: string
}

/** Tells how people answer what agents ask. */
export function useTrackRequestAnswer({ source, ...context }: RequestPlace) {
  const { trackCodeEvent } = useCodeTelemetry(context)
  return {
    trackApprovalSubmitted: (optionKind: string) =>
      trackCodeEvent(TrackingEventName.OSKA_REQUEST_SUBMITTED, {
        source,
        request_kind: "approval",
        option_kind: optionKind
      }),
    trackQuestionSubmitted: (answerType: string, questionCount: number) =>
      trackCodeEvent(TrackingEventName.OSKA_REQUEST_SUBMITTED, {
        source,
        request_kind: "question",
        answer_type: answerType,
        question_count: questionCount
      }),
    trackDone: (requestKind: RequestKind, isSent: boolean) =>
      trackCodeEvent(TrackingEventName.OSKA_REQUEST_DONE, {
        source,
        request_kind: requestKind,
        is_sent: isSent
      })
  }
}
