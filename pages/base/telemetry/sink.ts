import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"

/** Where the page's reports and usage events go. */
export interface TelemetrySink {
  readonly report: (report: {
    readonly level: "error" | "warning"
    readonly message: string
    readonly fields: TelemetryFields
  }) => void
  readonly track: (name: string, properties: TelemetryFields) => void
}

/** What is told before there is a sink waits for it; more than this is a page without one. */
const maxEarly = 100

let installed: TelemetrySink | null = null
let early: ((sink: TelemetrySink) => void)[] = []

/** Sends everything to the sink from now on, and what has waited for one. */
export function installTelemetrySink(sink: TelemetrySink): void {
  installed = sink
  for (const tell of early) tell(sink)
  early = []
}

export function tellSink(tell: (sink: TelemetrySink) => void): void {
  if (installed) tell(installed)
  else if (early.length < maxEarly) early.push(tell)
}
