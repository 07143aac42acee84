/*
 * Decides for each measured record whether it is dropped, passed on at once or gathered into a
 * window of its series. All windows live in one map that belongs to the returned object. No timer
 * closes them: an ended window comes out with the next admitted record of whatever name, and the
 * rest only through `drain`, so a caller has to drain before it stops.
 */
import {
  seriesKey,
  withAttributes,
  withSampleRate,
  type TelemetryCounter,
  type TelemetryGauge,
  type TelemetryRecord
} from "../TelemetryRecord.ts"
import type { TelemetryBudget } from "./resolveBudget.ts"

export interface TelemetryBudgets {
  readonly accepts: (name: string) => boolean
  /** What is to be told now that this was measured: nothing, the record, or windows that have ended. */
  readonly admit: (record: TelemetryRecord) => readonly TelemetryRecord[]
  /** What windows still hold. */
  readonly drain: () => readonly TelemetryRecord[]
  readonly sampleRateOf: (name: string) => number
}

/** Names of statistics. */
type Aggregation = "sum" | "avg" | "max"

interface TelemetryWindow {
  readonly endsAt: number
  readonly aggregations: readonly Aggregation[]
  readonly values: number[]
  last: TelemetryCounter | TelemetryGauge
}

export interface BudgetsOptions {
  readonly now?: () => number
  /** From 0 to 1, below 1. */
  readonly random?: () => number
}

/** Applies the budget of each metric to what a process has measured. */
export function createBudgets(
  budgetOf: (name: string) => TelemetryBudget,
  { now = Date.now, random = Math.random }: BudgetsOptions = {}
): TelemetryBudgets {
  const windows = new Map<string, TelemetryWindow>()

  // Works on a copy of the entries, and removes each window as it is told, so that no window is
  // told twice.
  const take = (isOver: (window: TelemetryWindow) => boolean): readonly TelemetryRecord[] =>
    Array.from(windows).flatMap(([key, window]) => {
      if (!isOver(window)) return []
      windows.delete(key)
      return closeWindow(window)
    })

  // The first record of a series fixes when its window ends; later ones do not extend it. The key
  // includes the sample rate set before, so records kept at different rates never share a window.
  const gather = (record: TelemetryCounter | TelemetryGauge, intervalMs: number): void => {
    const key = seriesKey(record)
    const window = windows.get(key)
    if (window) {
      window.last = record
      window.values.push(record.value.value)
    } else {
      windows.set(key, {
        endsAt: now() + intervalMs,
        aggregations: record.kind === "counter" ? ["sum"] : ["avg", "max"],
        values: [record.value.value],
        last: record
      })
    }
  }

  return {
    accepts: (name) => budgetOf(name).enabled,
    sampleRateOf: (name) => budgetOf(name).sampleRate,
    admit(record) {
      const { enabled, sampleRate, delivery } = budgetOf(record.value.name)
      const moment = now()
      // Comes before sampling, so that ended windows are told even when this record is dropped.
      const ended = take(({ endsAt }) => endsAt <= moment)
      // A roll stays below 1, so a rate of 1 keeps everything and a rate of 0 nothing.
      if (!enabled || random() >= sampleRate) return ended
      const kept = withSampleRate(record, sampleRate)
      if (delivery.type !== "window" || kept.kind === "timing") return [...ended, kept]
      gather(kept, delivery.intervalMs)
      return ended
    },
    drain: () => take(() => true)
  }
}

export function closeWindow({
  last,
  aggregations,
  values
}: Pick<TelemetryWindow, "last" | "aggregations" | "values">): readonly TelemetryRecord[] {
  // Name, unit and time come from the last record; only the number and `stat` are new.
  return aggregations.map((stat) => {
    const record = withAttributes<TelemetryCounter | TelemetryGauge>(last, { stat })
    const value = { ...record.value, value: aggregate(stat, values) }
    return { ...record, value } as TelemetryRecord
  })
}

function aggregate(stat: Aggregation, values: readonly number[]): number {
  // Without a start value this would throw on an empty list, but a window begins with one value.
  if (stat === "max") return values.reduce((a, b) => Math.max(a, b))
  const sum = values.reduce((a, b) => a + b, 0)
  return stat === "sum" ? sum : sum / values.length
}
