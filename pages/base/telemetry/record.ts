import type { TelemetryAttributes, TelemetryTiming } from "#shared/desktop/telemetry/index.ts"
import { tellSinks } from "./sink.ts"

/** Records how long something took. */
export function recordTiming(value: TelemetryTiming["value"]): void {
  tellSinks(({ record }) => record?.({ kind: "timing", value }))
}

/** Records that something has happened, `value` times. */
export function recordCounter(name: string, value = 1, attributes: TelemetryAttributes = {}): void {
  tellSinks(({ record }) => record?.({ kind: "counter", value: { name, value, attributes } }))
}

export interface GaugeDetails {
  readonly unit?: string
  readonly attributes?: TelemetryAttributes
}

/** Records how much of something there is at the moment. */
export function recordGauge(
  name: string,
  value: number,
  { unit, attributes = {} }: GaugeDetails = {}
): void {
  const gauge = { name, value, ...(unit && { unit }), timestamp: Date.now(), attributes }
  tellSinks(({ record }) => record?.({ kind: "gauge", value: gauge }))
}
