/*
 * Holds the main process's figures to one shared set of budgets. The app's own gauges are checked
 * on entry, and whatever records the budgets then admit go to the reporter's library. Metrics that
 * the library gathers about Node are checked only as they are about to be sent.
 */
import {
  createBudgets,
  resolveBudget,
  type BudgetOverrides,
  type TelemetryRecord
} from "#shared/desktop/telemetry/index.ts"
import type { GaugeOptions } from "../../base/telemetry/index.ts"

export type MainBudgetOverrides = Readonly<{ main?: BudgetOverrides }>

/** What the reporter's own client measures of Node. */
const NODE_RUNTIME_METRIC_PREFIX = "node.runtime."

interface MetricOptions {
  readonly unit?: string
  readonly attributes?: Record<string, string | number>
}

export interface MetricsSdk {
  readonly gauge: (name: string, value: number, options: MetricOptions) => void
  readonly count: (name: string, value: number, options: MetricOptions) => void
}

interface ReportedMetric {
  readonly name: string
  readonly attributes?: Record<string, unknown> | undefined
}

/** Figures of the main process on their way to the reporter, within their budgets. */
export function makeMainMetrics(overrides: MainBudgetOverrides, sdk: MetricsSdk) {
  const mainBudgets = createBudgets((name) => resolveBudget("main", name, overrides))

  const emitMainMetrics = (records: readonly TelemetryRecord[]): void => {
    for (const { kind, value: record } of records) {
      // The library's interface here takes gauges and counts only, so timings are passed over.
      if (kind === "timing") continue
      const { name, value, attributes } = record
      if (kind === "counter") sdk.count(name, value, { attributes: { ...attributes } })
      else {
        const { unit } = record
        sdk.gauge(name, value, { ...(unit && { unit }), attributes: { ...attributes } })
      }
    }
  }

  return {
    emitMainMetrics,

    recordMainGauge: (
      name: string,
      value: number,
      { unit, attributes = {} }: GaugeOptions
    ): void => {
      if (!mainBudgets.accepts(name)) return
      const gauge = { name, value, ...(unit && { unit }), timestamp: Date.now(), attributes }
      // The budgets answer with a list, so one gauge needn't lead to exactly one record sent.
      emitMainMetrics(mainBudgets.admit({ kind: "gauge", value: gauge }))
    },

    /** Looks at each metric before it is sent. Null drops it. */
    decide: <Metric extends ReportedMetric>(metric: Metric): Metric | null => {
      const { name } = metric
      // Gauges emitted above come past here again. Letting other names through unchanged keeps
      // them from being judged twice.
      if (!name.startsWith(NODE_RUNTIME_METRIC_PREFIX)) return metric
      if (!mainBudgets.accepts(name)) return null
      const sample_rate = mainBudgets.sampleRateOf(name)
      // The rate is written last and replaces an attribute of the same name; the metric passed in
      // stays as it was.
      return { ...metric, attributes: { ...metric.attributes, sample_rate } }
    }
  }
}
