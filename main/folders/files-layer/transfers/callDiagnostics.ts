import { isRecord } from "#shared/helpers/values/isRecord.ts"

export const CALL_DIAGNOSTICS_META_KEY = "oska/callDiagnostics"

const DIAGNOSTIC_NAMES = [
  "approvalEnd",
  "approvalWaitMs",
  "decisionMs",
  "applyMs",
  "changeSetCounts",
  "changeSetBytes",
  "placeKinds",
  "macosAnswers"
] as const

/** How a call went, for those who look after the service. Nothing of the user's files. */
export type CallDiagnostics = Partial<Readonly<Record<(typeof DIAGNOSTIC_NAMES)[number], unknown>>>

interface WithMeta {
  readonly _meta?: unknown
}

/** Adds to what a result already tells of its call. */
export function withCallDiagnostics<Result extends WithMeta>(
  result: Result,
  diagnostics: CallDiagnostics
): Result {
  const { _meta } = result
  const meta = isRecord(_meta) ? _meta : {}
  const known = meta[CALL_DIAGNOSTICS_META_KEY]
  return {
    ...result,
    _meta: {
      ...meta,
      [CALL_DIAGNOSTICS_META_KEY]: { ...keepKnown(known), ...keepKnown(diagnostics) }
    }
  }
}

/** A wider record may come in, and nothing else of it may go out. */
function keepKnown(value: unknown): CallDiagnostics {
  if (!isRecord(value)) return {}
  return Object.fromEntries(
    DIAGNOSTIC_NAMES.flatMap((name) => (value[name] === undefined ? [] : [[name, value[name]]]))
  )
}
