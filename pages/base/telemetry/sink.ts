import type { TelemetryRecord } from "#shared/desktop/telemetry/index.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

export interface TelemetryReport {
  readonly level: "error" | "warning"
  readonly message: string
  readonly fields: TelemetryFields
}

/** Where the page's reports, usage events and figures go. */
export interface TelemetrySink {
  readonly report: (report: TelemetryReport) => void
  readonly track: (name: string, properties: TelemetryFields) => void
  /** Only some want figures. */
  readonly record?: (record: TelemetryRecord) => void
}

/** What is told before the last sink comes waits for it; more than this is a page without one. */
const maxEarly = 100

const sinks = new Set<TelemetrySink>()
let early: ((sink: TelemetrySink) => void)[] | null = []

/**
 * Sends everything to the sink from now on, too, and what was told before. After the last one nothing is
 * kept for others. Gives the function that ends it.
 */
export function installTelemetrySink(sink: TelemetrySink, { isLast = false } = {}): () => void {
  sinks.add(sink)
  for (const tell of early ?? []) tell(sink)
  if (isLast) early = null
  return () => void sinks.delete(sink)
}

export function tellSinks(tell: (sink: TelemetrySink) => void): void {
  if (early && early.length < maxEarly) early.push(tell)
  for (const sink of sinks) tell(sink)
}
