/*
 * Checks by identity which runs the cache still holds: asking for a dropped one makes a new
 * object.
 */
import { expect, it } from "vitest"
import { getWorkflowRun } from "./workflowRuns.ts"

const names = Array.from({ length: 30 }, (_, index) => `run ${index}`)

it("keeps all runs that a page shows, and the newest of those that it has left", () => {
  const runs = names.map(getWorkflowRun)
  const isKept = (name: string): boolean => runs.includes(getWorkflowRun(name))
  expect(names.every(isKept)).toBe(true)
  // Nobody is asked: without a page the address leads nowhere.
  const ends = runs.map((run) => run.subscribe(() => {}))
  expect(names.every(isKept)).toBe(true)
  for (const end of ends) end()
  // This makes 31 runs where 20 may stay, so the oldest 11 go: 0 to 10.
  getWorkflowRun("another")
  expect(names.slice(11).every(isKept)).toBe(true)
  // This check comes last, since asking for dropped runs adds them again and pushes others out.
  expect(names.slice(0, 11).some(isKept)).toBe(false)
})
