import type { TimeUnitName } from "./timeUnits.ts"

const units = new Map<string, readonly [unit: TimeUnitName, count: number]>([
  ["ms", ["millisecond", 1]],
  ["millisecond", ["millisecond", 1]],
  ["s", ["second", 1]],
  ["second", ["second", 1]],
  ["m", ["minute", 1]],
  ["min", ["minute", 1]],
  ["minute", ["minute", 1]],
  ["h", ["hour", 1]],
  ["hour", ["hour", 1]],
  ["d", ["day", 1]],
  ["day", ["day", 1]],
  ["w", ["day", 7]],
  ["week", ["day", 7]],
  ["M", ["month", 1]],
  ["month", ["month", 1]],
  ["y", ["year", 1]],
  ["year", ["year", 1]]
])

/** What a unit is called in a source: "m" and "min" are minutes, "M" is a month, "weeks" are seven days each. */
export const readTimeUnit = (word: string): readonly [TimeUnitName, number] | undefined =>
  units.get(word) ?? units.get(word.replace(/s$/, ""))
