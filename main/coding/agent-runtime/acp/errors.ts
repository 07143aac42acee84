/*
 * Turns whatever a call to the agent has thrown into one of the failures that the app tells apart.
 * Each kind of call passes mapError its own small table of codes, and a code outside that table
 * becomes "unexpected" with the message kept. The same code can therefore mean something for one
 * call and nothing for another.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"

/** Numbers of the protocol, then those of the agent's own. */
const ACP_AUTH_REQUIRED_CODE = -32000
const ACP_METHOD_NOT_FOUND_CODE = -32601
const ACP_INVALID_PARAMS_CODE = -32602
const ACP_CONFIGURATION_ERROR_CODE = -32010
const ACP_RATE_LIMITED_CODE = -32011
const ACP_CONVERSATION_LIMIT_CODE = -32012

type Failure<Type extends string> = { readonly type: Type; readonly message: string }
type Unexpected = Failure<"unexpected">

export type SessionError =
  | Unexpected
  | { readonly type: "auth-required" }
  | Failure<"configuration-error" | "rate-limited">
export type PromptError =
  | Unexpected
  | { readonly type: "auth-required" }
  | Failure<"rate-limited" | "conversation-limit">
export type ConnectorsError = Unexpected | Failure<"connectors-unavailable">
export type SignOutError = Unexpected | Failure<"sign-out-unavailable">

/**
 * A conversation limit is not in this table, so -32012 comes out as "unexpected" here.
 */
export const sessionErrorFromAcp = (failure: unknown): SessionError =>
  mapError<SessionError>(failure, (code, message) => {
    // The one result without a message: the agent's words are dropped.
    if (code === ACP_AUTH_REQUIRED_CODE) return { type: "auth-required" }
    if (code === ACP_CONFIGURATION_ERROR_CODE) return { type: "configuration-error", message }
    return code === ACP_RATE_LIMITED_CODE ? { type: "rate-limited", message } : undefined
  })

export const promptErrorFromAcp = (failure: unknown): PromptError =>
  mapError<PromptError>(failure, (code, message) => {
    if (code === ACP_AUTH_REQUIRED_CODE) return { type: "auth-required" }
    if (code === ACP_RATE_LIMITED_CODE) return { type: "rate-limited", message }
    return code === ACP_CONVERSATION_LIMIT_CODE
      ? { type: "conversation-limit", message }
      : undefined
  })

/** An agent that has no connectors has not failed. */
export const connectorsErrorFromAcp = (failure: unknown): ConnectorsError =>
  mapError<ConnectorsError>(failure, (code, message) =>
    code === ACP_METHOD_NOT_FOUND_CODE ? { type: "connectors-unavailable", message } : undefined
  )

/**
 * Invalid params is the code that tells here of an agent without sign-out; for the other calls it
 * stays "unexpected".
 */
export const authSignOutErrorFromAcp = (failure: unknown): SignOutError =>
  mapError<SignOutError>(failure, (code, message) =>
    code === ACP_INVALID_PARAMS_CODE ? { type: "sign-out-unavailable", message } : undefined
  )

function mapError<Mapped>(
  failure: unknown,
  map: (code: number, message: string) => Mapped | undefined
): Mapped | Unexpected {
  const error = parseAcpError(failure)
  if (error) {
    // The table answers undefined for a code it doesn't know, and that is where the fallback comes
    // in.
    return map(error.code, error.message) ?? { type: "unexpected", message: error.message }
  }
  return {
    type: "unexpected",
    message: messageOf(failure)
  }
}

/** Its libraries throw errors that carry the code; the wire has plain records. */
function parseAcpError(
  failure: unknown
): { readonly code: number; readonly message: string } | undefined {
  // Lets errors and plain records through; a thrown string, for example, has no code to read and
  // ends up with messageOf.
  if (!(failure instanceof Error) && !isRecord(failure)) return undefined
  const { code, message } = failure as { readonly code?: unknown; readonly message?: unknown }
  // Both types are checked because other errors have codes too: those of Node, such as
  // "ECONNRESET", are strings and must not be taken for the protocol's.
  return typeof code === "number" && typeof message === "string" ? { code, message } : undefined
}
