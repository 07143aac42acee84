import { FetchError, isResponseError } from "@ory/client-fetch"
import type { SignInProblem } from "#shared/desktop/account/index.ts"
import { IdentityFailure } from "./IdentityClient.ts"

const problems: Readonly<Partial<Record<number, SignInProblem>>> = {
  401: "not_accepted",
  421: "moved",
  423: "maintenance",
  429: "unavailable"
}

/** What the user is told of a step that broke off. */
export function toSignInProblem(error: unknown): SignInProblem {
  const cause = error instanceof IdentityFailure ? error.cause : error
  if (cause instanceof FetchError || cause instanceof TypeError) return "offline"
  if (!isResponseError(cause)) return "login_failed"
  const { status } = cause.response
  return problems[status] ?? (status >= 500 ? "unavailable" : "login_failed")
}

/** For the log: never a body, which may quote what was typed. */
export function describeFailure(error: unknown): Readonly<Record<string, unknown>> {
  const cause = error instanceof IdentityFailure ? error.cause : error
  if (isResponseError(cause)) return { error: cause.name, status: cause.response.status }
  const { name = typeof cause, code } = (cause ?? {}) as { name?: string; code?: unknown }
  return { error: name, ...(typeof code === "string" && { code }) }
}
