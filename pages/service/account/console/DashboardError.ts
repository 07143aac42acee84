/** Why the service's console refuses, by its own numbers. */
export const DashboardErrorCode = {
  USER_NOT_AUTHENTICATED: "1000",
  USER_HAS_NO_ORGANIZATION: "1001",
  USER_CANT_ACCESS_ORGANIZATION: "1002",
  WORKSPACE_NOT_FOUND: "2000",
  WORKSPACE_MEMBER_NOT_AUTHORIZED: "2001"
} as const

export type DashboardErrorCode = (typeof DashboardErrorCode)[keyof typeof DashboardErrorCode]

export class DashboardError extends Error {
  override readonly name = "DashboardError"
  readonly code: string
  /** Of HTTP. */
  readonly status?: number

  /**
   * `callDashboard` passes a known console code or else the HTTP status, so numbers arrive here
   * too. A status such as 404 becomes "404", which matches no console code, and both checks below
   * answer false.
   */
  constructor(code: string | number, message = "", options: { readonly status?: number } = {}) {
    // An empty message, as a response without status text gives, falls back to one that names the
    // code.
    super(message || `Dashboard error: ${code}`)
    this.code = String(code)
    if (options.status !== undefined) this.status = options.status
  }

  static requiresSwitchingOrganization(error: unknown): boolean {
    return hasCode(error, ["USER_HAS_NO_ORGANIZATION", "USER_CANT_ACCESS_ORGANIZATION"])
  }

  static requiresRedirectToLogin(error: unknown): boolean {
    return hasCode(error, [
      "USER_NOT_AUTHENTICATED",
      "WORKSPACE_NOT_FOUND",
      "WORKSPACE_MEMBER_NOT_AUTHORIZED"
    ])
  }
}

/**
 * Compares strings, which works because the constructor turns numeric codes into text. A plain
 * object with a fitting `code` does not count.
 */
const hasCode = (error: unknown, names: readonly (keyof typeof DashboardErrorCode)[]): boolean =>
  error instanceof DashboardError && names.some((name) => DashboardErrorCode[name] === error.code)
