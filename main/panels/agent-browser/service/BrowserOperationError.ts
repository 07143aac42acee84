import { Data } from "effect"
import { OskaModuleAgentToolError } from "../../modules/index.ts"

/** How a browser operation can fail. The agent reads the value as the `code` of its tool's error. */
export const BrowserAgentErrorCode = {
  /** The user navigated, or used the page, while the agent worked on it. */
  UserTakeover: "user_takeover",
  PageNotVisible: "page_not_visible",
  OperationTimeout: "operation_timeout",
  /** A feature is missing, the page gave no valid answer, or it changed meanwhile. */
  BrowserUnavailable: "browser_unavailable",
  /** The element of a snapshot is not there any more. */
  StaleRef: "stale_ref",
  ElementNotActionable: "element_not_actionable",
  InvalidParams: "invalid_params"
} as const
export type BrowserAgentErrorCode =
  (typeof BrowserAgentErrorCode)[keyof typeof BrowserAgentErrorCode]

/** Why something that runs is called off. */
export type BrowserInterruptReason =
  | typeof BrowserAgentErrorCode.UserTakeover
  | typeof BrowserAgentErrorCode.PageNotVisible
  | typeof BrowserAgentErrorCode.OperationTimeout
  | typeof BrowserAgentErrorCode.BrowserUnavailable

/** All that operations of the browser fail with. The agent reads the message as it stands. */
export class BrowserOperationError extends Data.TaggedError("BrowserOperationError")<{
  readonly code: BrowserAgentErrorCode
  readonly message: string
  readonly cause?: unknown
}> {}

export const browserUnavailable = (message: string, cause?: unknown): BrowserOperationError =>
  new BrowserOperationError({ code: BrowserAgentErrorCode.BrowserUnavailable, message, cause })

export const pageNotVisible = (message: string): BrowserOperationError =>
  new BrowserOperationError({ code: BrowserAgentErrorCode.PageNotVisible, message })

export function browserInterruptError(
  reason: BrowserInterruptReason,
  operation: "open" | "operation" = "operation"
): BrowserOperationError {
  const label = operation === "open" ? "Browser open" : "Browser operation"
  const message = {
    user_takeover: `${label} interrupted by user takeover`,
    page_not_visible: `Browser ${operation === "open" ? "panel" : "page"} is no longer visible`,
    operation_timeout: `${label} timed out`,
    browser_unavailable: `${label} interrupted`
  }[reason]
  return new BrowserOperationError({ code: reason, message })
}

export function toBrowserAgentToolError(
  cause: unknown,
  fallbackMessage: string
): OskaModuleAgentToolError {
  if (cause instanceof BrowserOperationError) {
    return new OskaModuleAgentToolError({ code: cause.code, message: cause.message })
  }
  return new OskaModuleAgentToolError({
    code: BrowserAgentErrorCode.BrowserUnavailable,
    message: cause instanceof Error ? cause.message : fallbackMessage
  })
}
