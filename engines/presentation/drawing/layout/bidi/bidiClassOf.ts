/** How a character takes part in a line of two directions. */
export type BidiClass =
  | "L"
  | "R"
  /** A letter from right to left that numbers behind it follow. */
  | "arabic"
  | "number"
  | "arabicNumber"
  /** "+" and "-" between two numbers belong to them … */
  | "sign"
  /** … and so do points and commas, … */
  | "comma"
  /** … and "%" beside one. */
  | "unit"
  | "accent"
  | "neutral"

const ARABIC =
  /[\u0608\u060b\u060d\u061b-\u064a\u066d-\u066f\u0671-\u06d5\u06e5\u06e6\u06ee\u06ef\u06fa-\u07bf\u08a0-\u08c9\ufb50-\ufdff\ufe70-\ufefc]/
const HEBREW = /[\u0590-\u05ff\u07c0-\u085f\u200f\ufb1d-\ufb4f]/
const ARABIC_NUMBER = /[\u0600-\u0605\u0660-\u0669\u066b\u066c\u06dd]/
const NUMBER = /[\d\u00b2\u00b3\u00b9\u06f0-\u06f9\u2070-\u2079\u2080-\u2089]/
const SIGN = /[+\-\u207a\u207b\u208a\u208b\u2212]/
const COMMA = /[,./:\u00a0\u060c\u202f\u2044]/
const UNIT = /[#$%\u00a2-\u00a5\u00b0\u00b1\u0609\u060a\u066a\u2030-\u2034\u20a0-\u20cf]/
const ACCENT = /[\p{Mn}\p{Me}\u200b-\u200d\ufeff]/u
const LETTER = /[\p{L}\p{N}\p{Mc}\u200e]/u

/** The second half of a pair is like the first one. */
export function bidiClassOf(text: string, at: number): BidiClass {
  const code = text.charCodeAt(at)
  const isSecondHalf = code >= 0xdc00 && code <= 0xdfff && at > 0
  const char = String.fromCodePoint(text.codePointAt(isSecondHalf ? at - 1 : at)!)
  if (ACCENT.test(char)) return "accent"
  if (ARABIC_NUMBER.test(char)) return "arabicNumber"
  if (NUMBER.test(char)) return "number"
  if (ARABIC.test(char)) return "arabic"
  if (HEBREW.test(char)) return "R"
  if (SIGN.test(char)) return "sign"
  if (COMMA.test(char)) return "comma"
  if (UNIT.test(char)) return "unit"
  return LETTER.test(char) ? "L" : "neutral"
}
