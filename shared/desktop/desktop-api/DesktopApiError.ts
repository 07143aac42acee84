/** What a page hears of a failure in the main process. */
export interface DesktopApiError {
  readonly message: string
  /** HTTP status, when a server refused. */
  readonly status?: number
  readonly code?: string
  readonly cause?: unknown
}
