/** Of the runtime's codes, all others are "unknown". */
const TURN_FAILURE_KINDS = {
  unauthorized: "access",
  forbidden: "access",
  rate_limited: "limit",
  quota_exceeded: "limit",
  context_window_exceeded: "window",
  compaction_failed: "window",
  invalid_request: "request",
  invalid_params: "request",
  model_unavailable: "service",
  overloaded: "service",
  timeout: "service",
  internal_error: "runtime",
  runtime_ended: "runtime",
  folder_missing: "folder"
} as const

/**
 * Both tables are typed from this one, so a code that gets words of its own must have a kind here
 * first.
 */
type KnownCode = keyof typeof TURN_FAILURE_KINDS
export type TurnFailureKind = (typeof TURN_FAILURE_KINDS)[KnownCode] | "unknown"

/** What the user can do about it. */
export type NextStep =
  | "check_key"
  | "check_rights"
  | "wait"
  | "raise_limit"
  | "compact"
  | "start_anew"
  | "change_model"
  | "put_folder_back"
  | "retry"

/** These codes have words of their own, which say why. */
const WORDED_FAILURE_NEXT_STEPS = {
  unauthorized: "check_key",
  rate_limited: "wait",
  quota_exceeded: "raise_limit",
  context_window_exceeded: "compact",
  compaction_failed: "start_anew",
  model_unavailable: "change_model",
  runtime_ended: "retry"
} as const satisfies Partial<Record<KnownCode, NextStep>>

/**
 * These codes lead to a text under `codes`; the others fall back to the text of their kind.
 */
type WordedCode = keyof typeof WORDED_FAILURE_NEXT_STEPS

/**
 * Used where the code has no words of its own, so `forbidden` leads to `check_rights` while
 * `unauthorized`, of the same kind, leads to `check_key`. A new kind does not compile until it has
 * a step here.
 */
const KIND_NEXT_STEPS = {
  access: "check_rights",
  limit: "wait",
  window: "compact",
  request: "start_anew",
  service: "retry",
  runtime: "retry",
  folder: "put_folder_back",
  unknown: "retry"
} as const satisfies Record<TurnFailureKind, NextStep>

/** What the thread says of a turn that has failed. Its keys lead into the texts of `Code`. */
export interface TurnFailureNotice {
  readonly kind: TurnFailureKind
  readonly titleKey: `session.thread.turn_error.titles.${TurnFailureKind}`
  readonly messageKey:
    | `session.thread.turn_error.codes.${WordedCode}`
    | `session.thread.turn_error.kinds.${TurnFailureKind}`
  /**
   * True just when `messageKey` leads into `codes`, so a text that speaks for a whole kind does
   * not count.
   */
  readonly explainsFailure: boolean
  readonly nextStep: NextStep
  /** As the runtime has put it. */
  readonly detail?: string
}

/**
 * The two tables are asked separately: the first gives the kind and with it the title, the second
 * decides whether message and step are the code's own. `timeout` gives `service`, `kinds.service`
 * and `retry`; null gives `unknown` and `retry`. A blank message leaves `detail` out, any other is
 * passed on untrimmed.
 */
export function getTurnFailureNotice(code: string | null, message: string): TurnFailureNotice {
  const kind =
    code !== null && isKey(TURN_FAILURE_KINDS, code) ? TURN_FAILURE_KINDS[code] : "unknown"
  const isWorded = code !== null && isKey(WORDED_FAILURE_NEXT_STEPS, code)
  return {
    kind,
    titleKey: `session.thread.turn_error.titles.${kind}`,
    messageKey: isWorded
      ? `session.thread.turn_error.codes.${code}`
      : `session.thread.turn_error.kinds.${kind}`,
    explainsFailure: isWorded,
    nextStep: isWorded ? WORDED_FAILURE_NEXT_STEPS[code] : KIND_NEXT_STEPS[kind],
    ...(message.trim() && { detail: message })
  }
}

/**
 * Own keys alone count: with `in`, a code such as `toString` would be found on the prototype and
 * pass for a known one.
 */
const isKey = <Table extends object>(table: Table, key: PropertyKey): key is keyof Table =>
  Object.hasOwn(table, key)
