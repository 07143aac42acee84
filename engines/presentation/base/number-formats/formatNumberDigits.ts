/*
 * Rounds a number to the decimals its format has room for, then fits the digits to the
 * placeholders: the integer part is filled up on the left, the decimals are trimmed on the right.
 */
import type { NumberDigitFormat } from "./parseNumberFormatSection.ts"

/** Of a number that isn't negative. */
export function formatNumberDigits(
  value: number,
  { grouping, integerPlaceholders, decimalPlaceholders, decimalPoint }: NumberDigitFormat
): string {
  const [digits = "", decimals = ""] = writeFixed(value, decimalPlaceholders.length).split(".")
  // With "#.##", 0.5 becomes "0.50"; the lone zero is dropped and ".5" remains.
  const isHidden = digits === "0" && !integerPlaceholders.includes("0")
  const shown = isHidden ? "" : digits
  const missing = Math.max(0, integerPlaceholders.length - shown.length)
  const lead = integerPlaceholders.slice(0, missing).replaceAll("#", "").replaceAll("?", " ")
  const integer = grouping ? groupThousands(lead + shown) : lead + shown
  return decimalPoint ? `${integer}.${trimDecimals(decimals, decimalPlaceholders)}` : integer
}

/** `toFixed` alone turns to exponents at 10^21. */
function writeFixed(value: number, decimals: number): string {
  if (value < 1e21) return value.toFixed(decimals)
  return `${BigInt(value)}.${"0".repeat(decimals)}`
}

function groupThousands(digits: string): string {
  // A comma needs a digit before it, so the blanks of "?" get none.
  return digits.replaceAll(/(?<=\d)(?=(\d{3})+(?!\d))/g, ",")
}

function trimDecimals(decimals: string, placeholders: string): string {
  let blanks = ""
  let end = decimals.length
  while (end > 0 && decimals[end - 1] === "0" && placeholders[end - 1] !== "0") {
    end--
    // "0.0?" turns "1.50" into "1.5 ", which keeps the width.
    if (placeholders[end] === "?") blanks += " "
  }
  return decimals.slice(0, end) + blanks
}
