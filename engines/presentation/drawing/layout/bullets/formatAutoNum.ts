const ROMAN = [
  [1000, "M"],
  [900, "CM"],
  [500, "D"],
  [400, "CD"],
  [100, "C"],
  [90, "XC"],
  [50, "L"],
  [40, "XL"],
  [10, "X"],
  [9, "IX"],
  [5, "V"],
  [4, "IV"],
  [1, "I"]
] as const
/** A file may ask for any number, and a Roman one has a letter for each thousand. */
const LARGEST = 32_767
const ALPHABET = 26

type Format = readonly [write: (index: number) => string, behind: string]

const lowerCase = (write: (index: number) => string) => (index: number) =>
  write(index).toLowerCase()

const formats: Readonly<Record<string, Format>> = {
  arabicPeriod: [String, "."],
  arabicParenR: [String, ")"],
  arabicPlain: [String, ""],
  romanUcPeriod: [toRoman, "."],
  romanLcPeriod: [lowerCase(toRoman), "."],
  alphaUcPeriod: [toAlpha, "."],
  alphaLcPeriod: [lowerCase(toAlpha), "."],
  alphaUcParenR: [toAlpha, ")"],
  alphaLcParenR: [lowerCase(toAlpha), ")"]
}

/** The number of an item as a list shows it; "" for a scheme that isn't drawn. */
export function formatAutoNum(scheme: string, index: number): string {
  const format = Object.hasOwn(formats, scheme) ? formats[scheme] : undefined
  return format ? format[0](index) + format[1] : ""
}

export function toRoman(num: number): string {
  let rest = Math.min(num, LARGEST)
  let text = ""
  for (const [value, symbol] of ROMAN) {
    for (; rest >= value; rest -= value) text += symbol
  }
  return text
}

/** AA follows on Z, and BB on AA: the letter is repeated. */
export function toAlpha(num: number): string {
  const index = Math.min(num, LARGEST) - 1
  if (index < 0) return ""
  const letter = String.fromCharCode(65 + (index % ALPHABET))
  return letter.repeat(Math.floor(index / ALPHABET) + 1)
}
