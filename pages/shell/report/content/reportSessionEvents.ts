/*
 * Keeps the latest events of the page in memory for the next report and turns errors and
 * navigation into such events. The list is shared by the whole module: the report flow writes to
 * it and the snapshot reads it. Messages and paths pass through scrubText before they are stored.
 */
import { scrubText } from "#shared/helpers/redaction/index.ts"
import { INTERNAL_REPORT_LIMITS, type ReportSessionEvent } from "#shared/service/internalReport.ts"
import { splitErrorMessage, type TelemetryReport } from "../../../base/telemetry/index.ts"

const maxEvents = 20

let events: readonly ReportSessionEvent[] = []

/** What has happened on this page lately, the oldest first. */
export const reportSessionEvents = {
  list: (): readonly ReportSessionEvent[] => events,
  record: (event: ReportSessionEvent): void => {
    // Makes a new array each time, so a list handed out earlier doesn't change. With 20 events
    // stored, the 21st pushes out the oldest.
    events = [...events, event].slice(-maxEvents)
  }
}

export function toClientErrorEvent(
  at: Date,
  { message, fields }: Pick<TelemetryReport, "message" | "fields">
): ReportSessionEvent {
  const { stack, tags } = fields as {
    readonly stack?: string
    readonly tags?: Readonly<Record<string, string>>
  }
  // Other things can be thrown, too.
  const isError = stack !== undefined
  // Without a stack the message isn't split: it is kept whole, and the event has no name.
  const { name, text } = isError ? splitErrorMessage(message) : { name: null, text: message }
  return {
    kind: tags?.["mechanism"] === "unhandledrejection" ? "unhandled_rejection" : "client_error",
    at: at.toISOString(),
    ...(name !== null && { name: name.slice(0, INTERNAL_REPORT_LIMITS.name) }),
    message: scrubText(text).slice(0, INTERNAL_REPORT_LIMITS.message)
  }
}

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

/**
 * Scrubbed first and cut afterwards: a cut could otherwise leave half of something that scrubText
 * would have recognised only as a whole.
 */
export const toReportPath = (path: string): string =>
  scrubText(path).slice(0, INTERNAL_REPORT_LIMITS.path)
