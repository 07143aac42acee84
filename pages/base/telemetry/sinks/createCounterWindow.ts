/*
 * Sums counters of one series and hands the sum to `send` ten seconds after the first of them
 * came, or sooner when `flush` is called.
 */
import { seriesKey, type TelemetryRecord } from "#shared/desktop/telemetry/index.ts"

type Counter = Extract<TelemetryRecord, { readonly kind: "counter" }>

const COUNTER_WINDOW_MS = 10_000

/** Adds up what is counted, so that a hundred keys are one figure and not a hundred. */
export function createCounterWindow(send: (counter: Counter["value"]) => void): {
  readonly add: (counter: Counter) => void
  readonly flush: () => void
} {
  const sums = new Map<string, Counter["value"]>()
  let timer: ReturnType<typeof setTimeout> | undefined
  const flush = (): void => {
    clearTimeout(timer)
    timer = undefined
    // Copied and cleared before sending, so that a counter added from within `send` begins a new
    // window and isn't lost.
    const counters = [...sums.values()]
    sums.clear()
    counters.forEach(send)
  }
  return {
    add(counter) {
      const key = seriesKey(counter)
      const { value } = counter
      // The newest counter lends the sum its other fields: 1, then 2 under one key is held as 3.
      sums.set(key, { ...value, value: value.value + (sums.get(key)?.value ?? 0) })
      // Later counters don't put the timer off, so a steady stream is still sent.
      timer ??= setTimeout(flush, COUNTER_WINDOW_MS)
    },
    flush
  }
}
