import {
  BrowserClient,
  createTransport,
  defaultStackParser,
  getCurrentScope,
  metrics,
  startInactiveSpan,
  type Event,
  type Exception,
  type Span
} from "@sentry/browser"
import { createSurplusFilter } from "#shared/desktop/telemetry/index.ts"
import { scrubReport } from "#shared/helpers/redaction/index.ts"
import {
  splitErrorMessage,
  type ReporterSpan,
  type SentrySdk,
  type TelemetryReport
} from "../../../base/telemetry/index.ts"

export interface PageReporterOptions {
  readonly release: string
  readonly isDev: boolean
  /** Takes each envelope. The main process alone knows whether it may leave, and where it goes. */
  readonly send: (envelope: Uint8Array<ArrayBuffer>) => void
}

/** The page's client of the reporter. Nobody else knows its library. */
export interface PageReporter {
  readonly report: (report: TelemetryReport) => void
  readonly sdk: SentrySdk
  readonly close: () => void
}

/** The client makes envelopes only for somebody, and never learns for whom. */
const nobody = "https://page@reporter.invalid/1"

/** Nothing of the page is patched: whatever is reported is handed over. */
export function openReporter({ release, isDev, send }: PageReporterOptions): PageReporter {
  const isSurplus = createSurplusFilter()
  const client = new BrowserClient({
    dsn: nobody,
    release: `oska@${release}`,
    environment: isDev ? "development" : "production",
    integrations: [],
    sendClientReports: false,
    dataCollection: { userInfo: false },
    stackParser: defaultStackParser,
    traceLifecycle: "static",
    tracesSampleRate: 1,
    beforeSend: (event) => (isSurplus(event) ? null : scrubReport(event)),
    transport: (options) =>
      createTransport(options, async ({ body }) => {
        send(typeof body === "string" ? new TextEncoder().encode(body) : new Uint8Array(body))
        return { statusCode: 200 }
      })
  })
  const scope = getCurrentScope()
  scope.setClient(client)
  scope.setTag("process", "page")
  client.init()

  return {
    report: (report) => void client.captureEvent(toEvent(report), {}, scope),
    sdk: {
      startInactiveSpan({ startTime, parentSpan, ...options }) {
        const span = startInactiveSpan({
          ...options,
          startTime: startTime / 1000,
          parentSpan: parentSpan as (ReporterSpan & Span) | null
        })
        return { ...span, end: (time) => span.end(time / 1000) }
      },
      gauge: metrics.gauge,
      count: metrics.count
    },
    close: () => void client.close(0)
  }
}

interface DescribedError {
  readonly message: string
  readonly stack?: string
  readonly cause?: DescribedError
}

/** What the reporter may have of a report. Whatever else it holds stays on this machine. */
type ReportedFields = Omit<DescribedError, "message"> &
  Pick<Event, "tags" | "contexts" | "fingerprint" | "extra">

function toEvent({ level, message, fields }: TelemetryReport): Event {
  const { stack, cause, tags, contexts, fingerprint, extra } = fields as ReportedFields
  const error = { message, ...(stack && { stack }), ...(cause && { cause }) }
  return {
    level,
    ...(stack || cause ? { exception: { values: toExceptions(error) } } : { message }),
    ...(tags && { tags }),
    ...(contexts && { contexts }),
    ...(fingerprint && { fingerprint }),
    ...(extra && { extra })
  }
}

/** The cause that lies deepest comes first. */
function toExceptions({ message, stack, cause }: DescribedError): Exception[] {
  const { name, text: value } = splitErrorMessage(message)
  return [
    ...(cause ? toExceptions(cause) : []),
    {
      type: name ?? "Failure",
      value,
      ...(stack && { stacktrace: { frames: defaultStackParser(stack) } })
    }
  ]
}
