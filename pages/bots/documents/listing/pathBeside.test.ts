/*
 * Reads addresses as if they stood in one document three folders deep, against a fixed set of
 * paths that decides which reading wins.
 */
import { expect, it } from "vitest"
import { pathBeside } from "./pathBeside.ts"

const documents = new Set([
  "bots/crab/reports/spring.md",
  "bots/crab/reports/charts/Q3 #1.svg",
  "bots/crab/reports/charts/100%.svg",
  "bots/crab/reports/charts/50%20 off?.svg",
  "bots/crab/notes.txt",
  "bots/owl/plan.md"
])
const isThere = (path: string): boolean => documents.has(path)

// "/notes.txt" is found only from the second start, bots/crab. "gone.md#end" is nowhere, so the
// first candidate stands, cut at "#". Four ".." climb past three folders, which gives null.
it.each([
  ["charts/Q3%20%231.svg", "bots/crab/reports/charts/Q3 #1.svg"],
  ["charts/Q3 #1.svg", "bots/crab/reports/charts/Q3 #1.svg"],
  ["charts/100%.svg", "bots/crab/reports/charts/100%.svg"],
  ["charts/50%20 off?.svg", "bots/crab/reports/charts/50%20 off?.svg"],
  ["spring.md#week-11", "bots/crab/reports/spring.md"],
  ["bots/owl/plan.md", "bots/owl/plan.md"],
  ["/bots/owl/plan.md", "bots/owl/plan.md"],
  ["/notes.txt", "bots/crab/notes.txt"],
  ["gone.md#end", "bots/crab/reports/gone.md"],
  ["../../../../etc/passwd", null],
  ["//host.test/notes.txt", null]
])("reads %s as a bot meant it", (address, path) => {
  expect(pathBeside("bots/crab/reports/spring.md", address, isThere)).toBe(path)
})
