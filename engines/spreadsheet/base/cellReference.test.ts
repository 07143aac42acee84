/*
 * Checks the parsers and the formatter of cell references at the edges of a sheet. One table goes
 * both ways, one only reads spellings that the formatter would not produce, and the last holds
 * texts that both parsers must refuse.
 */
import { expect, it } from "vitest"
import { formatRangeReference, parseCellReference, parseRangeReference } from "./cellReference.ts"

const range = (startRow: number, startColumn: number, endRow: number, endColumn: number) => ({
  startRow,
  startColumn,
  endRow,
  endColumn
})

// AB is 26 * 1 + 2 = 28, so index 27, and ZZ is 26 * 26 + 26 = 702, so index 701.
it.each([
  ["A1", range(0, 0, 0, 0)],
  ["AB10:ZZ11", range(9, 27, 10, 701)],
  ["XFD1048576", range(1_048_575, 16_383, 1_048_575, 16_383)]
])("reads and writes %s", (reference, expected) => {
  expect(parseRangeReference(reference)).toEqual(expected)
  expect(formatRangeReference(expected)).toBe(reference)
})

it.each([
  ["$c$3:$a$1", range(0, 0, 2, 2)],
  ["B:$D", range(0, 1, 1_048_575, 3)],
  ["2:$7", range(1, 0, 6, 16_383)]
])("reads %s", (reference, expected) => {
  expect(parseRangeReference(reference)).toEqual(expected)
})

it.each([
  "",
  "A",
  "1",
  "A0",
  "XFE1",
  "A1048577",
  "A1B",
  "A1:",
  ":A1",
  "A1:B",
  "A:1",
  "A1:B2:C3",
  "$$A1",
  "Ä1"
])("finds no range in %j", (reference) => {
  expect(parseRangeReference(reference)).toBeUndefined()
  expect(parseCellReference(reference)).toBeUndefined()
})
