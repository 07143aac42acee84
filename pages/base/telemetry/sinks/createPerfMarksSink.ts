import type { RecordSink } from "./RecordSink.ts"

type Measure = (name: string, start: number, duration: number) => void

/** Shows each timing in the browser's own tools, beside what the page did at that time. */
export function createPerfMarksSink(measure: Measure = measureTiming): RecordSink {
  return {
    accepts: ({ record }) => record.kind === "timing",
    emit(items) {
      for (const { record } of items) {
        if (record.kind !== "timing") continue
        const { name, start, end } = record.value
        try {
          measure(`[telemetry] ${name}`, start, end - start)
        } catch {
          // One that cannot be drawn keeps no other from it.
        }
      }
    }
  }
}

function measureTiming(name: string, start: number, duration: number): void {
  performance.measure(name, { start: Math.max(0, start - performance.timeOrigin), duration })
  // Who looks on has them by now. Kept, they would grow for as long as the page lives.
  performance.clearMeasures(name)
}
