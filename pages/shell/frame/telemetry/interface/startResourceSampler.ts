import type { TelemetryAttributes } from "#shared/desktop/telemetry/index.ts"
import type { recordGauge } from "../../../../base/telemetry/index.ts"

export const HEAP_METRIC = "ui.memory.heap"
export const DOM_METRIC = "ui.dom.nodes"

const SAMPLE_INTERVAL_MS = 60_000
const MB = 1024 * 1024

/** Not every browser says it. */
interface PerformanceWithMemory extends Performance {
  readonly memory?: { readonly usedJSHeapSize: number }
}

/** Measures now and then how large the page is. Gives the function that ends it. */
export function startResourceSampler(
  record: typeof recordGauge,
  attributes: TelemetryAttributes
): () => void {
  const sample = (): void => {
    const { memory } = performance as PerformanceWithMemory
    if (memory) {
      record(HEAP_METRIC, memory.usedJSHeapSize / MB, { unit: "megabyte", attributes })
    }
    record(DOM_METRIC, document.getElementsByTagName("*").length, { attributes })
  }
  sample()
  const timer = setInterval(sample, SAMPLE_INTERVAL_MS)
  return () => clearInterval(timer)
}
