/*
 * Reports two steps of an answer to an agent's request: that it was submitted, and how that ended.
 * Approvals and questions share the event for submitting and are told apart by `request_kind`,
 * each with its own further properties. The place given to the hook supplies `source` for all of
 * these events.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getLocalRequestDoneProperties, outcomeOfFailure } from "../../parts/inbox/index.ts"
import { useCodeTelemetry, type CodeTelemetryContext } from "../../service/code-procedures/index.ts"

type RequestKind = "approval" | "user_input"

export interface RequestPlace extends CodeTelemetryContext {
  /** Where it was answered. */
  readonly source: string
}

/** Tells how people answer what agents ask. */
export function useTrackRequestAnswer({ source, ...context }: RequestPlace) {
  // `source` is split off here and goes into the properties of each event, while the rest of the
  // place becomes the context of the telemetry hook.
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
        request_kind: "user_input",
        answer_type: answerType,
        question_count: questionCount
      }),
    /** `failure` is why the agent has not got it. */
    trackDone: (requestKind: RequestKind, requestId: string, failure?: unknown) =>
      trackCodeEvent(
        TrackingEventName.OSKA_REQUEST_DONE,
        getLocalRequestDoneProperties(
          requestKind,
          requestId,
          failure === undefined ? { kind: "answered" } : outcomeOfFailure(failure),
          source
        )
      )
  }
}
