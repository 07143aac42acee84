import { readNumber } from "./readNumber.ts"
import { errorAt, type SourceLine } from "./SourceLines.ts"

/** A value that a line gives, which is drawn as large as it says or not at all. */
export function readValue(text: string, line: SourceLine): number {
  const value = readNumber(text)
  if (value === undefined) throw errorAt(line, `"${text}" is no number that fits a chart.`)
  return value
}
