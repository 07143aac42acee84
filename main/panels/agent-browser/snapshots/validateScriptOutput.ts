import { Schema } from "effect"
import {
  BrowserAgentErrorCode,
  BrowserOperationError,
  browserUnavailable
} from "../service/BrowserOperationError.ts"
import {
  BrowserScrollResult,
  BrowserSnapshotResult,
  type BrowserSnapshotOptions
} from "../service/pageOperations.ts"

const ok = Schema.Literal("ok")
const StaleRef = Schema.Struct({ status: Schema.Literal("stale_ref") })
const NotActionable = Schema.Struct({
  status: Schema.Literal("not_actionable"),
  reason: Schema.String
})
type Refusal = typeof StaleRef.Type | typeof NotActionable.Type

const decodeClickPoint = Schema.decodeUnknownSync(
  Schema.Union([
    Schema.Struct({ status: ok, x: Schema.Finite, y: Schema.Finite }),
    StaleRef,
    NotActionable
  ])
)
const decodeFillTarget = Schema.decodeUnknownSync(
  Schema.Union([
    Schema.Struct({ status: ok, shouldClear: Schema.Boolean }),
    StaleRef,
    NotActionable
  ])
)
const decodeChoice = Schema.decodeUnknownSync(
  Schema.Union([Schema.Struct({ status: ok, isChosen: Schema.Boolean }), StaleRef, NotActionable])
)
const decodeScroll = Schema.decodeUnknownSync(
  Schema.Union([Schema.Struct({ status: ok, scroll: BrowserScrollResult }), StaleRef])
)
const decodeSnapshot = Schema.decodeUnknownSync(
  Schema.Union([Schema.Struct({ status: ok, ...BrowserSnapshotResult.fields }), StaleRef])
)

const INVALID_ACTION = "Browser returned an invalid action response"
const INVALID_SNAPSHOT = "Browser returned an invalid snapshot result"

export function validateClickPointScriptOutput(value: unknown): {
  readonly x: number
  readonly y: number
} {
  const { x, y } = accept(decodeClickPoint, value, INVALID_ACTION)
  return { x, y }
}

export function validateFillTargetScriptOutput(value: unknown): { readonly shouldClear: boolean } {
  const { shouldClear } = accept(decodeFillTarget, value, INVALID_ACTION)
  return { shouldClear }
}

/** Whether the element was one that has its values to choose from. */
export function validateChoiceScriptOutput(value: unknown): { readonly isChosen: boolean } {
  const { isChosen } = accept(decodeChoice, value, INVALID_ACTION)
  return { isChosen }
}

export function validateBrowserScrollScriptOutput(value: unknown): {
  readonly scroll: BrowserScrollResult
} {
  const { scroll } = accept(decodeScroll, value, "Browser returned an invalid scroll result")
  return { scroll }
}

export function validateBrowserSnapshotScriptOutput(
  value: unknown,
  expectedSnapshotId: string,
  { maxChars }: Pick<BrowserSnapshotOptions, "maxChars">
): BrowserSnapshotResult {
  const answer = accept(decodeSnapshot, value, INVALID_SNAPSHOT)
  const { snapshotId, tree, truncated, refs } = answer
  if (snapshotId !== expectedSnapshotId || tree.length > maxChars)
    throw browserUnavailable(INVALID_SNAPSHOT)
  return { snapshotId, tree, truncated, refs }
}

export const staleRefError = (): BrowserOperationError =>
  new BrowserOperationError({
    code: BrowserAgentErrorCode.StaleRef,
    message: "Target element reference is stale; call browser.snapshot and retry"
  })

function accept<Answer extends { readonly status: "ok" } | Refusal>(
  decode: (value: unknown) => Answer,
  value: unknown,
  message: string
): Extract<Answer, { readonly status: "ok" }> {
  const answer: { readonly status: "ok" } | Refusal = decodeOrFail(decode, value, message)
  if (answer.status === "stale_ref") throw staleRefError()
  if (answer.status === "not_actionable") {
    const code = BrowserAgentErrorCode.ElementNotActionable
    throw new BrowserOperationError({ code, message: answer.reason })
  }
  return answer as Extract<Answer, { readonly status: "ok" }>
}

/** Whatever runs in a page's process may have been changed by the page. */
export function decodeOrFail<Value>(
  decode: (value: unknown) => Value,
  value: unknown,
  message: string
): Value {
  try {
    return decode(value)
  } catch (cause) {
    throw browserUnavailable(message, cause)
  }
}
