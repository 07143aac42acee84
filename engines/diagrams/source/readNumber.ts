import { readNumber as readWritten } from "../../numbers/index.ts"
import { limits } from "../limits.ts"

/**
 * A number that sums and shares can be taken of: one so large that a sum would have no end is none, and one so
 * small that a share of it would be nothing is 0.
 */
export function readNumber(text: string): number | undefined {
  const value = readWritten(text)?.value ?? Number.NaN
  if (!(Math.abs(value) <= limits.number)) return undefined
  return Math.abs(value) < 1 / limits.number ? 0 : value
}
