import type { TelemetryRecord } from "#shared/desktop/telemetry/index.ts"
import type { ReporterSpan } from "./createSentrySink.ts"

export interface SinkItem {
  readonly record: TelemetryRecord
  /** Under which a timing is placed. */
  readonly parentSpan?: ReporterSpan
}

/** Takes figures. */
export interface RecordSink {
  readonly accepts: (item: SinkItem) => boolean
  /** Gets only what it accepts. */
  readonly emit: (items: readonly SinkItem[]) => void
  /** Emits all that it still holds. */
  readonly drain?: () => void
}
