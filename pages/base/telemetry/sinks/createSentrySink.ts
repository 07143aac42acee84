import type { TelemetryBudgets } from "#shared/desktop/telemetry/index.ts"
import { scrubAttributes, scrubSentryText } from "#shared/helpers/redaction/index.ts"
import { createCounterWindow } from "./createCounterWindow.ts"
import type { RecordSink, SinkItem } from "./RecordSink.ts"

export interface ReporterSpan {
  readonly end: (time: number) => void
}

interface MetricOptions {
  readonly unit?: string
  readonly attributes: Record<string, string | number>
}

interface SpanOptions {
  readonly name: string
  readonly op: string
  readonly startTime: number
  readonly attributes: Record<string, string | number>
  readonly forceTransaction: true
  readonly parentSpan: ReporterSpan | null
}

/** What the sink needs of the reporter's client. Times are milliseconds since 1970. */
export interface SentrySdk {
  readonly startInactiveSpan: (options: SpanOptions) => ReporterSpan
  readonly gauge: (name: string, value: number, options: MetricOptions) => void
  readonly count: (name: string, value: number, options: MetricOptions) => void
}

/** Sends figures to the reporter, within their budgets. */
export function createSentrySink(sdk: SentrySdk, budgets: TelemetryBudgets): RecordSink {
  const counters = createCounterWindow(({ name, value, attributes }) =>
    sdk.count(scrubSentryText(name), value, { attributes: scrubAttributes(attributes) })
  )
  const pass = (item: SinkItem): void => {
    if (item.record.kind === "counter") counters.add(item.record)
    else emitRecord(sdk, item)
  }
  return {
    accepts: ({ record }) => budgets.accepts(record.value.name),
    emit(items) {
      for (const item of items) {
        for (const record of budgets.admit(item.record)) pass({ ...item, record })
      }
      // The page may never be seen again.
      if (isDocumentHidden()) counters.flush()
    },
    drain() {
      for (const record of budgets.drain()) pass({ record })
      counters.flush()
    }
  }
}

/** One figure that the reporter can't take keeps no other from it. */
function emitRecord(sdk: SentrySdk, item: SinkItem): void {
  try {
    emitRecordUnsafe(sdk, item)
  } catch {
    // Whoever measures is not to hear of it.
  }
}

let retrospectiveTimingDepth = 0

/** Whether a span is being started that tells of the past, and not of work that goes on now. */
export const isRetrospectiveTiming = (): boolean => retrospectiveTimingDepth > 0

/** Sends one timing or gauge. Counters have a window of their own. */
export function emitRecordUnsafe(sdk: SentrySdk, { record, parentSpan }: SinkItem): void {
  if (record.kind === "counter") return
  const name = scrubSentryText(record.value.name)
  const attributes = scrubAttributes(record.value.attributes)
  if (record.kind === "gauge") {
    const { value, unit } = record.value
    sdk.gauge(name, value, { ...(unit && { unit }), attributes })
    return
  }
  const { op, start: startTime, end } = record.value
  const options = { name, op, startTime, attributes, forceTransaction: true } as const
  retrospectiveTimingDepth++
  let span: ReporterSpan
  try {
    span = sdk.startInactiveSpan({ ...options, parentSpan: parentSpan ?? null })
  } finally {
    retrospectiveTimingDepth--
  }
  span.end(end)
}

const isDocumentHidden = (): boolean => document.visibilityState === "hidden"
