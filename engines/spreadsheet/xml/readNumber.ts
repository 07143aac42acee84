const ZERO = 48
const DOT = 46
/** "A" stands one behind it. */
const LETTERS = 64
const MINUS = 45
/** All such numbers are exact, and so are the powers of ten to divide by: the result is the nearest double. */
const MOST_DIGITS = 15
const POWERS = Float64Array.from({ length: MOST_DIGITS + 1 }, (_, power) => 10 ** power)

/** The number that these digits spell; NaN for anything else. */
export function readWhole(bytes: Uint8Array, start: number, end: number): number {
  if (end === start || end - start > MOST_DIGITS) return NaN
  let number = 0
  for (let at = start; at < end; at++) {
    const digit = bytes[at]! - ZERO
    if (!(digit >= 0 && digit <= 9)) return NaN
    number = 10 * number + digit
  }
  return number
}

/** The same with a sign and decimals. */
export function readDecimal(bytes: Uint8Array, start: number, end: number): number {
  const isNegative = bytes[start] === MINUS
  const first = isNegative ? start + 1 : start
  let number = 0
  let dot = end
  for (let at = first; at < end; at++) {
    const byte = bytes[at]!
    if (byte === DOT && dot === end && at > first) {
      dot = at
      continue
    }
    const digit = byte - ZERO
    if (!(digit >= 0 && digit <= 9)) return NaN
    number = 10 * number + digit
  }
  const decimals = dot === end ? 0 : end - dot - 1
  const digits = dot === end ? end - first : end - first - 1
  if (digits === 0 || digits > MOST_DIGITS || dot === end - 1) return NaN
  const value = decimals === 0 ? number : number / POWERS[decimals]!
  return isNegative ? -value : value
}

/** More than a sheet has columns. */
export const CELL_ROW = 16_384
const MOST_ROWS = 1_048_576

/** Of letters and digits such as B7: `CELL_ROW` * row + column, from 0; NaN for anything else. */
export function readCellPlace(bytes: Uint8Array, start: number, end: number): number {
  let column = 0
  let at = start
  for (; at < end; at++) {
    const letter = bytes[at]! - LETTERS
    if (!(letter >= 1 && letter <= 26)) break
    column = 26 * column + letter
    if (column > CELL_ROW) return NaN
  }
  const row = column === 0 ? NaN : readWhole(bytes, at, end)
  return row >= 1 && row <= MOST_ROWS ? CELL_ROW * (row - 1) + column - 1 : NaN
}
