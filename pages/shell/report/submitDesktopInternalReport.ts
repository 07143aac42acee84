/*
 * Posts a report as JSON with the user's cookies and waits at most a minute. An answer outside 200
 * to 299 becomes an error that carries the status, by which a report that was too large (413) can
 * be told apart.
 */
import {
  INTERNAL_REPORT_PATH,
  type InternalReportSubmission
} from "#shared/service/internalReport.ts"

/** A picture takes a while on a slow line. */
const DESKTOP_REPORT_SUBMIT_TIMEOUT_MS = 60_000

export class DesktopInternalReportHttpError extends Error {
  override readonly name = "DesktopInternalReportHttpError"
  readonly status: number

  constructor(status: number) {
    super(`The service has answered a report with ${status}`)
    this.status = status
  }
}

export async function submitDesktopInternalReport(
  submission: InternalReportSubmission
): Promise<void> {
  // Without any answer, or after the timeout, fetch itself rejects, and that error is passed on
  // without a status.
  const { ok, status } = await fetch(INTERNAL_REPORT_PATH, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(submission),
    credentials: "include",
    signal: AbortSignal.timeout(DESKTOP_REPORT_SUBMIT_TIMEOUT_MS)
  })
  if (!ok) throw new DesktopInternalReportHttpError(status)
}

export const isInternalReportPayloadTooLargeError = (error: unknown): boolean =>
  error instanceof DesktopInternalReportHttpError && error.status === 413
