/*
 * Measures this very process beside an id that none has, then reads fixed samples of system
 * output.
 */
import { expect, it } from "vitest"
import { measureProcesses, readCost, readPsLine } from "./measureProcesses.ts"

it("measures processes that run, and leaves out the others", async () => {
  const costs = await measureProcesses([process.pid, 2 ** 30])
  expect([...costs.keys()]).toEqual([process.pid])
  expect(costs.get(process.pid)!.cpuSeconds).toBeGreaterThan(0)
  expect(costs.get(process.pid)!.memoryKb).toBeGreaterThan(10_000)
})

it("reads what systems say", () => {
  // The name "a) R 9" holds a bracket, so only the last one ends it. 150 + 50 ticks make 2
  // seconds.
  const stat = "7 (a) R 9) S 1 7 7 0 -1 4194560 9 0 0 0 150 50 0 0 20 0 11"
  expect(readCost(stat, "Name:\ta\nVmRSS:\t  2048 kB\n")).toEqual({ cpuSeconds: 2, memoryKb: 2048 })
  expect(readPsLine("  412  20480   1:02.50")).toEqual([412, { cpuSeconds: 62.5, memoryKb: 20480 }])
})
