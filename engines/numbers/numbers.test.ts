/*
 * Checks how written numbers are read: alone, as the first number of a cell, and as a column whose
 * texts settle each other's decimal sign and unit.
 */
import { expect, it } from "vitest"
import { createCellReader, readColumn, readNumber } from "./index.ts"

it.each([
  ["−5 °C", -5],
  ["–5%", -5],
  ["- 5 %", -5],
  ["-$5", -5],
  ["$-5", -5],
  ["(5)", -5],
  ["($1,200)", -1200],
  ["€ 1,200.50", 1200.5],
  ["1.234,56", 1234.56],
  ["1 234,56 €", 1234.56],
  ["CHF 1'200.50", 1200.5],
  ["₹12,34,567", 1_234_567],
  ["Rs.500", 500],
  ["900 kg", 900],
  ["5 m²", 5],
  ["1,234", 1234],
  ["1.234", 1.234],
  ["0,500", 0.5],
  ["3,5", 3.5],
  ["$.5", 0.5],
  ["1.5e-7", 1.5e-7],
  ["$1.2M", 1_200_000],
  ["1,2 Mio. €", 1_200_000],
  ["3 billion people", 3_000_000_000],
  ["5 m", 5],
  ["300 K", 300],
  ["512 MB", 512]
])("reads %j as %d", (text, value) => {
  // No decimal sign is passed, so "1.234" is a fraction and "1,234" has thousands.
  expect(readNumber(text)?.value).toBe(value)
})

it.each([
  ["10–20", 10],
  ["< 5", 5],
  ["▼ 3%", 3],
  ["6 h 36 min", 6],
  ["5²", 5],
  ["5½", 5],
  ["(3 votes)", 3],
  ["2024-06-30", 2024],
  ["24.12.2025", undefined],
  ["1.2.3", undefined],
  ["Room 9", undefined],
  ["1e999", undefined],
  ["n/a", undefined],
  ["", undefined]
])("takes %j for more than a number, or for none", (text, first) => {
  // The same text is refused as a number, yet the cell reader may still find a first number to
  // order it by.
  expect(readNumber(text)).toBeUndefined()
  expect(createCellReader(() => [text], "en")(text)).toBe(first)
})

it.each([
  ["en", ["1.020 €", "1.234,50 €"], [1020, 1234.5]],
  ["en", ["1,5", "1.5", "1,234"], [1.5, 1.5, 1234]],
  ["en", ["980 €", "1.234 €"], [980, 1234]],
  ["de", ["980", "1,234"], [980, 1234]],
  ["en", ["$980K", "$1.234M"], [980_000, 1_234_000]],
  ["en", ["12.345 %", "100 %"], [12.345, 100]],
  ["en", ["1.234"], [1.234]],
  ["de", ["1.234"], [1234]],
  ["de", ["1.234", "2.5"], [1.234, 2.5]]
])(
  "lets neighbours, or else the language %s, decide what a point means: %j",
  (language, texts, values) => {
    // In "de", "980" beside "1,234" outweighs the language and makes the comma a thousands sign.
    // "$980K" proves nothing for "$1.234M", since the text around the digits differs.
    expect(readColumn(texts, language)).toEqual(values)
  }
)

it("leaves out what is measured in another unit", () => {
  const values = ["1.2 kg", "900 g", 3, "1 kg (est.)", "2", null]
  // "1.2 kg" sets the unit, so "900 g" is left out. A note in brackets is ignored, and bare
  // numbers pass.
  expect(readColumn(values, "en")).toEqual([1.2, undefined, 3, 1, 2, undefined])
  // "day" is accepted as the beginning of "days" because it has at least three letters.
  expect(readColumn(["1 day", "2 days"], "en")).toEqual([1, 2])
})
