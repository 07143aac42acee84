import { readColumn } from "#engines/numbers/index.ts"
import { getOwn } from "#shared/helpers/values/getOwn.ts"

/** One x value under the x key, and a number or nothing under each series key. */
export type ChartRow = Readonly<Record<string, unknown>>

/** `undefined` where a series has nothing, `null` where nobody can say what it has: that gap is never filled. */
export type SeriesValue = number | null | undefined

export const isFiniteNumber = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value)

/** What a row is called. */
export function readName(row: ChartRow, key: string): string {
  const name = row[key]
  return typeof name === "string" || typeof name === "number" ? String(name) : ""
}

/** What the rows have under a key. Numbers are often written as texts. */
export function readSeries(
  data: readonly ChartRow[],
  key: string,
  locale: string
): readonly SeriesValue[] {
  const given = data.map((row) => getOwn(row, key))
  if (given.every(isFiniteNumber)) return given
  return readColumn(given, locale).map(
    (value, index) => value ?? (isMissing(given[index]) ? undefined : null)
  )
}

const isMissing = (value: unknown): boolean =>
  value === undefined || value === null || (typeof value === "string" && value.trim() === "")
