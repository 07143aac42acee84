import { extractProcedureErrorDetails } from "../../../service/query/index.ts"

const AUTO_FIX_EVENT_METADATA = { automation: "auto_fix" } as const

interface AutoFixToggle {
  readonly isEnabled: boolean
  readonly location: string
  /** Why it had come to a halt. */
  readonly fromPauseReason: string | null
}

/** What is told of a switch that somebody has pressed. */
export const getAutoFixToggledProperties = (
  { isEnabled, location, fromPauseReason }: AutoFixToggle,
  error: unknown
) => ({
  is_enabled: isEnabled,
  location,
  from_pause_reason: fromPauseReason,
  metadata: AUTO_FIX_EVENT_METADATA,
  ...(error === null
    ? { status: "success", error_type: null }
    : {
        status: "error",
        error_type: extractProcedureErrorDetails(error)?.code.toLowerCase() ?? "unknown"
      })
})
