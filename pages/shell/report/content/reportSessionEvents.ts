import { scrubText } from "#shared/helpers/redaction/index.ts"
import { INTERNAL_REPORT_LIMITS, type ReportSessionEvent } from "#shared/service/internalReport.ts"

const maxEvents = 20

let events: readonly ReportSessionEvent[] = []

/** What has happened on this page lately, the oldest first. */
export const reportSessionEvents = {
  list: (): readonly ReportSessionEvent[] => events,
  record: (event: ReportSessionEvent): void => {
    events = [...events, event].slice(-maxEvents)
  }
}

export const toClientErrorEvent = (at: Date, message: string): ReportSessionEvent => ({
  kind: "client_error",
  at: at.toISOString(),
  message: scrubText(message).slice(0, INTERNAL_REPORT_LIMITS.message)
})

export const toNavigationEvent = (
  at: Date,
  path: string,
  routeTemplate: string
): ReportSessionEvent => ({
  kind: "navigation",
  at: at.toISOString(),
  path: toReportPath(path),
  routeTemplate: routeTemplate.slice(0, INTERNAL_REPORT_LIMITS.path)
})

export const toReportPath = (path: string): string =>
  scrubText(path).slice(0, INTERNAL_REPORT_LIMITS.path)
