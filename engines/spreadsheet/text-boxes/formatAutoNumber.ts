/**
 * Writes the number of a list item as its scheme wants it. The scheme's name splits into a style
 * of counting and a form of punctuation, which are applied one after the other.
 */
const SCHEME = /^(arabic|alphaLc|alphaUc|romanLc|romanUc)(Period|ParenR|ParenBoth|Plain)$/

/** Such as "(iv)". A scheme that nobody knows counts 1., 2., 3. */
export function formatAutoNumber(scheme: string, number: number): string {
  // Without a match both parts take their defaults, hence "1." for unknown schemes.
  const [, style = "arabic", form = "Period"] = SCHEME.exec(scheme) ?? []
  const plain = style.startsWith("alpha")
    ? toLetters(number)
    : style.startsWith("roman")
      ? toRomanNumeral(number)
      : String(number)
  const text = style.endsWith("Uc") ? plain.toUpperCase() : plain
  switch (form) {
    case "Plain":
      return text
    case "ParenR":
      return `${text})`
    case "ParenBoth":
      return `(${text})`
    default:
      return `${text}.`
  }
}

/** After z comes aa, then bb. */
const toLetters = (number: number): string =>
  String.fromCharCode(97 + ((number - 1) % 26)).repeat(Math.ceil(number / 26))

/**
 * Must stay in falling order: "iv" is tried before "i", or 4 would become "iiii".
 */
const NUMERALS = [
  [1000, "m"],
  [900, "cm"],
  [500, "d"],
  [400, "cd"],
  [100, "c"],
  [90, "xc"],
  [50, "l"],
  [40, "xl"],
  [10, "x"],
  [9, "ix"],
  [5, "v"],
  [4, "iv"],
  [1, "i"]
] as const

function toRomanNumeral(number: number): string {
  // Numbers outside this range stay in digits.
  if (number < 1 || number > 3999) return String(number)
  let rest = number
  let text = ""
  for (const [value, numeral] of NUMERALS) {
    while (rest >= value) {
      text += numeral
      rest -= value
    }
  }
  return text
}
