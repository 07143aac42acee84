/*
 * Covers how prices are written, how the percent axis is chosen, and how points become labelled
 * chart rows. The helpers are called directly, without rendering a card. Row tests vary one base
 * range, so each case names just what differs from it.
 */
import { expect, it } from "vitest"
import { formatStockPrice, getStockCurrencySymbol } from "./formatStockPrice.ts"
import {
  buildStockChartRows,
  readSeriesValue,
  STOCK_CHART_X_AXIS_KEY,
  selectStockDateFormatOptions,
  type StockRange
} from "./stockChartRows.ts"
import { getNiceStockPercentDomain } from "./stockPercentDomain.ts"

it("writes prices, also in a currency that does not exist", () => {
  expect(formatStockPrice(1234.5, undefined, "en")).toBe("$1,234.50")
  // Yen usually have no decimals, but the minimum of two fraction digits applies to every
  // currency.
  expect(formatStockPrice(3, "JPY", "en")).toBe("¥3.00")
  // The logarithm is about -4.8, rounded down to -5, which allows 2 + 5 = 7 decimals.
  expect(formatStockPrice(0.000_014_5, undefined, "en")).toBe("$0.0000145")
  expect(formatStockPrice(3, "no code", "en")).toBe("¤3.00")
  expect([getStockCurrencySymbol("EUR", "en"), getStockCurrencySymbol("", "en")]).toEqual([
    "€",
    "¤"
  ])
})

// For -1 and 9 the first step is 2.5, but -2.5 to 7.5 misses the 9, so the step grows to 5 and the
// axis to -5 and 15.
it.each([
  { values: [3, 9, 0.5], domain: [0, 10] },
  { values: [-3, -9], domain: [-10, 0] },
  { values: [0, 0], domain: [0, 2] },
  { values: [-1, 9], domain: [-5, 15] },
  { values: ["4", Number.NaN, null], domain: undefined }
])("finds a round axis with 0 for $values", ({ values, domain }) => {
  const rows = values.map((value) => ({ A: value }))
  expect(getNiceStockPercentDomain(rows, ["A", "B"])).toEqual(domain)
})

const aRange = (changes: Partial<StockRange> = {}): StockRange => ({
  startDate: "2024-01-01",
  endDate: "2024-01-31",
  values: { A: [100, 110, 120], B: [50, null] },
  ...changes
})
const labelsOf = (range: StockRange) =>
  buildStockChartRows({ basis: "price", locale: "en", range, tickers: ["A"] }).map(
    (row) => row[STOCK_CHART_X_AXIS_KEY]
  )

it("gives every ticker a value in every row", () => {
  // The last name is one that every plain object inherits, so it shows that only a range's own
  // tickers are read. B has one point fewer than A, and its missing value becomes null.
  const tickers = ["A", "B", "toString"]
  const range = aRange({ values: { A: [100, 125, 150], B: [50, null] } })
  const rows = buildStockChartRows({ basis: "percent", locale: "en", range, tickers })
  expect(rows.map((row) => tickers.map((ticker) => row[ticker]))).toEqual([
    [0, 0, null],
    [25, null, null],
    [50, null, null]
  ])
})

it("compares nothing with what was below 0", () => {
  expect(readSeriesValue([-37.63, 10.01], 1, "percent")).toBeNull()
})

it.each([
  { when: "in days", range: aRange(), labels: ["Jan 1", "Jan 16", "Jan 31"] },
  {
    when: "of two days",
    range: aRange({ endDate: "2024-01-02", values: { A: [-37.63, 10.01] } }),
    labels: ["Jan 1", "Jan 2"]
  },
  { when: "backwards", range: aRange({ endDate: "2023-01-01" }), labels: ["1", "2", "3"] },
  { when: "of no dates", range: aRange({ startDate: "Item 1" }), labels: ["1", "2", "3"] },
  { when: "of one point", range: aRange({ values: { A: [1] } }), labels: ["Jan 1"] },
  { when: "without points", range: aRange({ values: {} }), labels: [] }
])("labels a range $when", ({ range, labels }) => {
  // West of Greenwich, midnight UTC falls on the evening before, so labels written in local time
  // would be a day early.
  const zone = process.env["TZ"]
  process.env["TZ"] = "America/New_York"
  expect(labelsOf(range)).toEqual(labels)
  process.env["TZ"] = zone
})

it("says more of a date the shorter the range", () => {
  // One millisecond under two days still gives hours. Each of the other spans sits exactly on a
  // limit and already belongs to the longer kind.
  const day = 86_400_000
  const keys = [2 * day - 1, 2 * day, 400 * day, 2200 * day].map((span) =>
    Object.keys(selectStockDateFormatOptions(span)).join()
  )
  expect(keys).toEqual(["hour,minute", "day,month", "month,year", "year"])
})
