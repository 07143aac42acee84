/*
 * Runs format codes with a number through the formatter and compares the text, or expects nothing
 * where the code or number can't be formatted. Separate cases cover the 1904 day count and codes
 * that would grow without bound.
 */
import { expect, it } from "vitest"
import { formatNumberCode } from "./formatNumberCode.ts"

// 0.125 is stored exactly and rounds up, while 1.005 is stored slightly too small and gives
// "1.00". -0.004 loses its sign because no digit but zero is left.
it.each<[code: string, value: number, text: string | undefined]>([
  ["0.00;(0.00)", -1.5, "(1.50)"],
  ["0.00", -1.5, "-1.50"],
  ["0.00", -0.004, "0.00"],
  ["0%", 0.256, "26%"],
  ["#,##0,", 1234567, "1,235"],
  ["#,##0.00", 1234567.891, "1,234,567.89"],
  ["#.##", 0.5, ".5"],
  ["0.##", 3, "3."],
  ["0.0?", 1.5, "1.5 "],
  ["00000", 42, "00042"],
  ["0", 2.5, "3"],
  ["0.00", 0.125, "0.13"],
  ["0.00", 1.005, "1.00"],
  ['0;-0;"none"', 0, "none"],
  ["0;-0", 0, "0"],
  ['0"a;b"\\;', 1, "1a;b;"],
  ["[$€-407] #,##0", 1000, "€ 1,000"],
  ["_(* #,##0_)", 5, " 5 "],
  ["[Red]0", 5, "5"],
  ["0", 1e21, "1000000000000000000000"],
  ["yyyy-mm-dd", 45292, "2024-01-01"],
  ["d mmm yy", 1, "1 Jan 00"],
  ["mmmmm", 45292, "J"],
  ["dddd", 45292, "Monday"],
  ["h:mm AM/PM", 45292.5625, "1:30 PM"],
  ["mm:ss", 0.5 + 65 / 86400, "01:05"],
  ["[h]:mm", 1.5, "36:00"],
  ["General", 1, undefined],
  [" general ", 1, undefined],
  ["", 1, undefined],
  ["0;0;0;0;0", 1, undefined],
  ["0.0.0", 1, undefined],
  ["0.0,0", 1, undefined],
  ["# ?/?", 1, undefined],
  ["0.00E+00", 1, undefined],
  ["[>5]0", 1, undefined],
  [`0.${"0".repeat(31)}`, 1, undefined],
  ["0", NaN, undefined],
  ["0", Infinity, undefined],
  ["yyyy", 1e300, undefined]
])("%s shows %d as %s", (code, value, text) => {
  expect(formatNumberCode(value, code)).toBe(text)
})

it("counts days from 1904 where the file says so", () => {
  expect(formatNumberCode(0, "yyyy-mm-dd", true)).toBe("1904-01-01")
})

it("writes no endless numbers", () => {
  // Too long a code, refused before it is split.
  expect(formatNumberCode(1, "0".repeat(100_000))).toBeUndefined()
  // Short enough to be parsed, but 100 ** 900 overflows to Infinity, which is refused.
  expect(formatNumberCode(1, `0${"%".repeat(900)}`)).toBeUndefined()
})
