import type { TelemetryRecord } from "#shared/desktop/telemetry/index.ts"
import type { RecordSink, SinkItem } from "../../../base/telemetry/index.ts"

/** Longer than this no figure waits for the page to have time. */
const longestWaitMs = 2000

/** Hands figures on when the page has nothing better to do, and at once when it may be gone soon. */
export function feedRecordSinks(sinks: () => readonly RecordSink[]): {
  readonly record: (record: TelemetryRecord) => void
  readonly stop: () => void
} {
  let items: SinkItem[] = []
  let idle: number | undefined
  const flush = (): void => {
    if (idle !== undefined) cancelIdleCallback(idle)
    idle = undefined
    const batch = items
    items = []
    for (const sink of sinks()) sink.emit(batch.filter(sink.accepts))
  }
  const drainIfHidden = (): void => {
    if (document.visibilityState !== "hidden") return
    flush()
    for (const sink of sinks()) sink.drain?.()
  }
  document.addEventListener("visibilitychange", drainIfHidden)
  return {
    record(record) {
      items.push({ record })
      if (document.visibilityState === "hidden") flush()
      else idle ??= requestIdleCallback(flush, { timeout: longestWaitMs })
    },
    stop: () => document.removeEventListener("visibilitychange", drainIfHidden)
  }
}
