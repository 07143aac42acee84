/*
 * Checks the single edit between two texts. The common start is taken first, so `aa` to `aaa`
 * inserts at 2.
 */
import { expect, it } from "vitest"
import { findChange } from "./findChange.ts"

it.each([
  ["abc", "abXc", { start: 2, end: 2, text: "X" }],
  ["aa", "aaa", { start: 2, end: 2, text: "a" }],
  ["aXa", "aa", { start: 1, end: 2, text: "" }],
  ["abc", "xyz", { start: 0, end: 3, text: "xyz" }],
  ["", "", { start: 0, end: 0, text: "" }]
])("%j to %j", (before, after, change) => {
  expect(findChange(before, after)).toEqual(change)
})
