export type OAuthErrorClass =
  /** The grant is over: the user has to sign in again. */
  "terminal_grant" | "not_allowed" | "transient" | "invalid_response"

const terminalCodes = new Set(["invalid_grant", "invalid_token", "unauthorized_client"])

export function classifyOAuthErrorCode(
  errorCode: string | undefined,
  status: number | undefined
): OAuthErrorClass {
  if (errorCode && terminalCodes.has(errorCode)) return "terminal_grant"
  if (errorCode === "not_allowed") return "not_allowed"
  return status !== undefined && status >= 500 ? "transient" : "invalid_response"
}
