export type TelemetryAttributes = Readonly<Record<string, string | number>>

/** Something that took time. `start` and `end` in milliseconds since 1970. */
export interface TelemetryTiming {
  readonly kind: "timing"
  readonly value: {
    readonly name: string
    /** The class of the operation, such as "ui.interaction.slow". */
    readonly op: string
    readonly start: number
    readonly end: number
    readonly attributes: TelemetryAttributes
  }
}

export interface TelemetryCounter {
  readonly kind: "counter"
  readonly value: {
    readonly name: string
    readonly value: number
    readonly attributes: TelemetryAttributes
  }
}

export interface TelemetryGauge {
  readonly kind: "gauge"
  readonly value: {
    readonly name: string
    readonly value: number
    readonly unit?: string
    readonly timestamp: number
    readonly attributes: TelemetryAttributes
  }
}

/** One thing that was measured. */
export type TelemetryRecord = TelemetryTiming | TelemetryCounter | TelemetryGauge

/** The same with more attributes. */
export function withAttributes<Kind extends TelemetryRecord>(
  record: Kind,
  attributes: TelemetryAttributes
): Kind {
  const { value } = record
  return { ...record, value: { ...value, attributes: { ...value.attributes, ...attributes } } }
}

export const withSampleRate = <Kind extends TelemetryRecord>(
  record: Kind,
  sampleRate: number
): Kind => withAttributes(record, { sample_rate: sampleRate })

/** Records with the same key are one series, in whatever order their attributes were set. */
export function seriesKey({ kind, value }: TelemetryRecord): string {
  const attributes = Object.entries(value.attributes).toSorted(([a], [b]) => (a < b ? -1 : 1))
  return JSON.stringify([kind, value.name, attributes])
}
