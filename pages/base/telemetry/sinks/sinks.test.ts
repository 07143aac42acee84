/*
 * Checks the two sinks with fake receivers that write down what reaches them. One fake throws for
 * the name "odd", to show that a failing figure doesn't stop those after it. The reporter's sink
 * is given real budgets, and a stubbed `document` decides whether its counters wait for their
 * window or go out at once.
 */
import { afterEach, expect, it, vi } from "vitest"
import {
  createBudgets,
  type TelemetryBudget,
  type TelemetryRecord
} from "#shared/desktop/telemetry/index.ts"
import { createPerfMarksSink } from "./createPerfMarksSink.ts"
import { createSentrySink, isRetrospectiveTiming } from "./createSentrySink.ts"

afterEach(() => void vi.unstubAllGlobals())

const timing = (name: string): TelemetryRecord => ({
  kind: "timing",
  value: { name, op: "test", start: 5, end: 8, attributes: {} }
})
const counter = (name: string, value: number): TelemetryRecord => ({
  kind: "counter",
  value: { name, value, attributes: { kind: "a" } }
})

it("shows timings in the browser's tools, also after one that can't be drawn", () => {
  const measured: unknown[] = []
  const sink = createPerfMarksSink((name, start, duration) => {
    if (name.endsWith("odd")) throw new Error("No such time")
    measured.push([name, start, duration])
  })
  // `emit` gets the counter too, although `accepts` turns it down: the sink must skip it by
  // itself.
  const items = [timing("odd"), counter("key", 1), timing("draw")].map((record) => ({ record }))
  expect(items.map(sink.accepts)).toEqual([true, false, true])
  sink.emit(items)
  // The third value is a duration, not an end: 8 - 5 = 3.
  expect(measured).toEqual([["[telemetry] draw", 5, 3]])
})

it("tells the reporter of figures without their secrets, and of what was counted in one sum", () => {
  // `emit` reads the visibility after its items. While the page is visible, counters stay in their
  // window.
  vi.stubGlobal("document", { visibilityState: "visible" })
  const told: unknown[] = []
  const budget: TelemetryBudget = {
    enabled: true,
    sampleRate: 1,
    delivery: { type: "immediate" }
  }
  const sink = createSentrySink(
    {
      startInactiveSpan({ name }) {
        if (name === "odd") throw new Error("No such span")
        // Asked while the span is being started, since the flag holds no longer than that call.
        told.push([name, isRetrospectiveTiming()])
        return { end: (time) => told.push(time) }
      },
      gauge: (name, value) => told.push([name, value]),
      count: (name, value, { attributes }) => told.push([name, value, attributes])
    },
    createBudgets((name) => ({ ...budget, enabled: name !== "unwanted" }))
  )
  const secret = "Bearer abcdefghijklmnop1234"
  expect(sink.accepts({ record: timing("unwanted") })).toBe(false)
  sink.emit([{ record: timing("odd") }, { record: timing(`open ${secret}`) }])
  sink.emit([{ record: counter("key", 1) }, { record: counter("key", 2) }])
  // The 8 is the end of the span. Neither counter is here yet, as their ten seconds haven't
  // passed.
  expect(told).toEqual([["open Bearer [REDACTED]", true], 8])
  expect(isRetrospectiveTiming()).toBe(false)

  vi.stubGlobal("document", { visibilityState: "hidden" })
  sink.emit([{ record: counter("key", 4) }])
  // The hidden page makes `emit` flush: 1 + 2 from before and 4 from now are told once, as 7.
  expect(told.at(-1)).toEqual(["key", 7, { kind: "a", sample_rate: 1 }])
})
