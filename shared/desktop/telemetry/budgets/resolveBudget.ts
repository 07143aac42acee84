/** What a sink takes of one metric, and how. */
export interface TelemetryBudget {
  readonly enabled: boolean
  /** The share of the records that is kept, from 0 to 1. */
  readonly sampleRate: number
  readonly delivery: TelemetryDelivery
}

/** A window gathers numbers for a while and tells their statistics. */
export type TelemetryDelivery =
  | { readonly type: "immediate" }
  | { readonly type: "window"; readonly intervalMs: number }

export interface BudgetOverride {
  readonly enabled?: boolean
  readonly sampleRate?: number
  readonly intervalMs?: number
}

/** By the name of a metric, by "prefix.*", or by "*" for all. */
export type BudgetOverrides = Readonly<Record<string, BudgetOverride>>

/** Who sends records to the reporter: pages, or the main process. */
export type BudgetedSink = "page" | "main"

const MINUTE_MS = 60_000
const immediate: TelemetryBudget = {
  enabled: true,
  sampleRate: 1,
  delivery: { type: "immediate" }
}
const inWindows = (intervalMs: number): TelemetryBudget => ({
  ...immediate,
  delivery: { type: "window", intervalMs }
})

/** What is measured all the time is told in statistics; whatever has no row is told as it comes. */
const builtIn: Readonly<Record<BudgetedSink, Readonly<Record<string, TelemetryBudget>>>> = {
  page: {
    "ui.memory.heap": inWindows(5 * MINUTE_MS),
    "ui.dom.nodes": inWindows(5 * MINUTE_MS),
    "ui.frames.dropped": { ...immediate, sampleRate: 0.25 }
  },
  main: {
    "node.runtime.mem.rss": immediate,
    "node.runtime.mem.heap_used": immediate,
    "node.runtime.event_loop.delay.p99": immediate,
    "node.runtime.event_loop.utilization": immediate,
    // The runtime has many more, and nobody looks at them.
    "node.runtime.*": { ...immediate, enabled: false }
  }
}

/** The budget of a metric before anybody changes it. */
export function budgetFor(sink: BudgetedSink, name: string): TelemetryBudget {
  return matching(builtIn[sink], name)[0] ?? immediate
}

/** The overrides that count for a name, the closest first. */
export const overridesFor = (
  sinkOverrides: BudgetOverrides,
  name: string
): readonly BudgetOverride[] => matching(sinkOverrides, name)

/** Each part of the budget is that of the closest override which has one. */
export function resolveBudget(
  sink: BudgetedSink,
  name: string,
  overrides: Partial<Record<BudgetedSink, BudgetOverrides>>
): TelemetryBudget {
  const base = budgetFor(sink, name)
  const matches = overridesFor(overrides[sink] ?? {}, name)
  if (matches.length === 0) return base
  const closest = <Field extends keyof BudgetOverride>(field: Field) =>
    matches.find((override) => override[field] !== undefined)?.[field]
  const { delivery } = base
  return {
    enabled: closest("enabled") ?? base.enabled,
    sampleRate: closest("sampleRate") ?? base.sampleRate,
    delivery:
      delivery.type === "window"
        ? { type: "window", intervalMs: closest("intervalMs") ?? delivery.intervalMs }
        : delivery
  }
}

function matching<Value>(table: Readonly<Record<string, Value>>, name: string): readonly Value[] {
  const prefixes = Object.keys(table)
    .filter((key) => key.length > 2 && key.endsWith(".*") && name.startsWith(key.slice(0, -1)))
    .toSorted((a, b) => b.length - a.length)
  return [...new Set([name, ...prefixes, "*"])]
    .filter((key) => Object.hasOwn(table, key))
    .map((key) => table[key]!)
}
