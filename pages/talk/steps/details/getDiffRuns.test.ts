/*
 * Checks how an edit is split into runs.
 */
import { expect, it } from "vitest"
import { getDiffRuns } from "./getDiffRuns.ts"

it.each([
  ["a\nb\nc", "a\nx\ny\nc", [" a", "-b", "+x y", " c"]],
  ["", "a\nb", ["+a b"]],
  ["a\na", "a\na\na", [" a a", "+a"]],
  ["a", "a", [" a"]]
])("shows the edit from %j to %j", (removed, added, runs) => {
  // A run is written as its sign and its lines: "x" and "y", added, become "+x y".
  const signs = { same: " ", removed: "-", added: "+" }
  expect(
    getDiffRuns(removed, added).map(({ kind, lines }) => signs[kind] + lines.join(" "))
  ).toEqual(runs)
})
