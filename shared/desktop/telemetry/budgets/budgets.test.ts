/*
 * Checks three steps that thin out telemetry: how overrides are merged into a budget, how budgets
 * sample records and gather them in windows, and how repeated error events are held back. The
 * budgets get their clock and their dice as arguments, while the surplus filter reads the system
 * clock and so needs fake timers.
 */
import { expect, it, vi } from "vitest"
import { createSurplusFilter } from "../reported-events/repeats.ts"
import type { TelemetryRecord } from "../TelemetryRecord.ts"
import { createBudgets } from "./createBudgets.ts"
import { resolveBudget, type TelemetryBudget } from "./resolveBudget.ts"

/**
 * The key ".*" is too short to count as a prefix, so its 0.9 must not turn up in any result.
 */
const everything = {
  "a.b.c": { enabled: false },
  "a.b.*": { enabled: true, sampleRate: 0.2 },
  "a.*": { sampleRate: 0.1, intervalMs: 7 },
  ".*": { sampleRate: 0.9 },
  "*": { sampleRate: 0.5, intervalMs: 9 }
}
it.each([
  { name: "a.b.c", overrides: everything, is: { enabled: false, sampleRate: 0.2 } },
  { name: "a.x", overrides: everything, is: { enabled: true, sampleRate: 0.1 } },
  { name: "abc", overrides: everything, is: { enabled: true, sampleRate: 0.5 } },
  { name: "abc", overrides: {}, is: { enabled: true, sampleRate: 1 } },
  {
    name: "ui.dom.nodes",
    overrides: everything,
    is: { enabled: true, sampleRate: 0.5, delivery: { type: "window", intervalMs: 9 } }
  }
])("takes each part of a budget from the closest override: $name", ({ name, overrides, is }) => {
  // Stands for the cases that name no delivery. "a.x" stays immediate although "a.*" has an
  // interval, since an interval only changes a budget that already has windows.
  const delivery = { type: "immediate" }
  expect(resolveBudget("page", name, { page: overrides })).toEqual({ delivery, ...is })
})

const gauge = (value: number, attributes = {}): TelemetryRecord => ({
  kind: "gauge",
  value: { name: "size", value, timestamp: 0, attributes }
})
const budget = (changes: Partial<TelemetryBudget>) => (): TelemetryBudget => ({
  enabled: true,
  sampleRate: 1,
  delivery: { type: "immediate" },
  ...changes
})

const told = (records: readonly TelemetryRecord[]) =>
  records.map(({ value }) => ["value" in value && value.value, value.attributes["stat"]])

it("gathers a window for each series, and tells its statistics once it has ended", () => {
  let time = 0
  const inWindows = budget({ delivery: { type: "window", intervalMs: 100 } })
  const budgets = createBudgets(inWindows, { now: () => time, random: () => 0 })

  expect(budgets.admit(gauge(1, { page: "a", kind: "b" }))).toEqual([])
  budgets.admit(gauge(5, { kind: "b", page: "a" }))
  budgets.admit(gauge(7))
  time = 100
  // The first two gauges are one series despite the order of their attributes: (1 + 5) / 2 = 3, at
  // most 5. The new 3 is not counted in the average of 7, because ended windows close before it is
  // gathered.
  expect(told(budgets.admit(gauge(3)))).toEqual([
    [3, "avg"],
    [5, "max"],
    [7, "avg"],
    [7, "max"]
  ])
  expect(told(budgets.drain())).toEqual([
    [3, "avg"],
    [3, "max"]
  ])
  expect(budgets.drain()).toEqual([])
})

it("keeps the share that the budget wants, and says which", () => {
  // One roll for each record: 0.1 is below 0.25 and stays, 0.3 is not and goes.
  const rolls = [0.1, 0.3]
  const budgets = createBudgets(budget({ sampleRate: 0.25 }), { random: () => rolls.shift()! })
  expect(budgets.admit(gauge(1))).toMatchObject([{ value: { attributes: { sample_rate: 0.25 } } }])
  expect(budgets.admit(gauge(1))).toEqual([])
})

it("lets the same event through once a minute, and of one kind twenty an hour", () => {
  vi.useFakeTimers()
  const isSurplus = createSurplusFilter()
  const fail = (value: string) => isSurplus({ exception: { values: [{ type: "Error", value }] } })
  expect([fail("Lost"), fail("Lost")]).toEqual([false, true])
  vi.advanceTimersByTime(60_000)
  expect(fail("Lost")).toBe(false)

  // All thirty texts differ, so none is a repeat, but without their numbers they are one kind, and
  // the cap stops the last ten.
  const numbered = Array.from({ length: 30 }, (_, index) => fail(`Lost row ${index}`))
  expect(numbered.filter((surplus) => !surplus)).toHaveLength(20)
  expect(fail("Lost column")).toBe(false)
  vi.useRealTimers()
})
