/** First and last code point, and the script. In order. */
type ScriptRange = readonly [first: number, last: number, script: string]

/**
 * The ranges must stay sorted and must not overlap, because rangeScript halves this list to find a
 * code point. Gaps are allowed: 0x301 lies between the first two ranges and has no script. A
 * script may have several ranges, as Arabic does.
 */
export const SCRIPT_RANGES: readonly ScriptRange[] = [
  [0x250, 0x2af, "latin"],
  [0x370, 0x3ff, "greek"],
  [0x400, 0x52f, "cyrillic"],
  [0x530, 0x58f, "armenian"],
  [0x590, 0x5ff, "hebrew"],
  [0x600, 0x6ff, "arabic"],
  [0x700, 0x74f, "syriac"],
  [0x750, 0x77f, "arabic"],
  [0x780, 0x7bf, "thaana"],
  [0x7c0, 0x7ff, "nko"],
  [0x860, 0x8ff, "arabic"],
  [0x900, 0x97f, "devanagari"],
  [0x980, 0x9ff, "bengali"],
  [0xa00, 0xa7f, "gurmukhi"],
  [0xa80, 0xaff, "gujarati"],
  [0xb00, 0xb7f, "oriya"],
  [0xb80, 0xbff, "tamil"],
  [0xc00, 0xc7f, "telugu"],
  [0xc80, 0xcff, "kannada"],
  [0xd00, 0xd7f, "malayalam"],
  [0xd80, 0xdff, "sinhala"],
  [0xe00, 0xe7f, "thai"],
  [0xe80, 0xeff, "lao"],
  [0xf00, 0xfff, "tibetan"],
  [0x1000, 0x109f, "myanmar"],
  [0x10a0, 0x10ff, "georgian"],
  [0x1100, 0x11ff, "hangul"],
  [0x1200, 0x139f, "ethiopic"],
  [0x13a0, 0x13ff, "cherokee"],
  [0x1780, 0x17ff, "khmer"],
  [0x1800, 0x18af, "mongolian"],
  [0x1c80, 0x1c8f, "cyrillic"],
  [0x1c90, 0x1cbf, "georgian"],
  [0x1d00, 0x1dbf, "latin"],
  [0x1e00, 0x1eff, "latin"],
  [0x1f00, 0x1fff, "greek"],
  [0x2000, 0x206f, "punctuation"],
  [0x2070, 0x218f, "symbols"],
  [0x2190, 0x21ff, "arrows"],
  [0x2200, 0x22ff, "math"],
  [0x2300, 0x27bf, "symbols"],
  [0x27c0, 0x2aff, "math"],
  [0x2b00, 0x2bff, "arrows"],
  [0x2c60, 0x2c7f, "latin"],
  [0x2de0, 0x2dff, "cyrillic"],
  [0x2e00, 0x2e7f, "punctuation"],
  [0x2e80, 0x2fdf, "han"],
  [0x3000, 0x303f, "cjk-punctuation"],
  [0x3040, 0x30ff, "kana"],
  [0x3100, 0x312f, "bopomofo"],
  [0x3130, 0x318f, "hangul"],
  [0x3190, 0x33ff, "cjk-punctuation"],
  [0x3400, 0x9fff, "han"],
  [0xa640, 0xa69f, "cyrillic"],
  [0xa720, 0xa7ff, "latin"],
  [0xa960, 0xa97f, "hangul"],
  [0xac00, 0xd7ff, "hangul"],
  [0xe000, 0xf8ff, "private"],
  [0xf900, 0xfaff, "han"],
  [0xfb00, 0xfb06, "latin"],
  [0xfb13, 0xfb17, "armenian"],
  [0xfb1d, 0xfb4f, "hebrew"],
  [0xfb50, 0xfdff, "arabic"],
  [0xfe70, 0xfeff, "arabic"],
  [0xff01, 0xff60, "full-width"],
  [0xff61, 0xff9f, "kana"],
  [0x20000, 0x3ffff, "han"]
]
/**
 * The first code point that is looked up in the table. Below it the two callers differ:
 * fontScriptBucket counts a digit as Latin, letterScript gives it no script.
 */
const LATIN_END = 0x250

/** What missing characters are counted by, null for control characters. Looks at the first character. */
export function fontScriptBucket(char: string): string | null {
  const codePoint = char.codePointAt(0)
  if (codePoint === undefined || codePoint < 0x20) return null
  // Comes before the emoji test, so that "©" (0xa9), which is pictographic too, counts as Latin.
  if (codePoint < LATIN_END) return "latin"
  // Must come before the table, which would call the joiner 0x200d punctuation and the sun 0x2600
  // a symbol.
  if (codePoint === 0x200d || /^\p{Extended_Pictographic}/u.test(char)) return "emoji"
  return rangeScript(codePoint) ?? "other"
}

/**
 * A binary search. For 0x3b1 it looks at the entries 33, 16, 7, 3 and 1, and the last of these is
 * Greek.
 */
function rangeScript(codePoint: number): string | undefined {
  let low = 0
  let high = SCRIPT_RANGES.length - 1
  while (low <= high) {
    const middle = (low + high) >> 1
    const [first, last, script] = SCRIPT_RANGES[middle]!
    // Both bounds step past the middle, so a code point in a gap ends the loop with low above
    // high.
    if (codePoint > last) low = middle + 1
    else if (codePoint < first) high = middle - 1
    else return script
  }
  return undefined
}

/** Digits, blanks and signs belong to whatever stands before them. */
const COMMON = new Set<string | undefined>([
  undefined,
  "punctuation",
  "symbols",
  "arrows",
  "math",
  "cjk-punctuation",
  "full-width",
  "private"
])

/** Cuts a text where its letters change the script, as they must be for shaping. */
export function splitForShaping(text: string): readonly string[] {
  const pieces: string[] = []
  let script: string | undefined
  let start = 0
  let at = 0
  for (const char of text) {
    const found = letterScript(char)
    // Cuts between two known scripts only. "a 1б" becomes "a 1" and "б", while "1б" stays whole,
    // since no script was known before the "б".
    if (found && script && found !== script) {
      pieces.push(text.slice(start, at))
      start = at
    }
    script = found ?? script
    // Counts UTF-16 units, as slice does: a character above 0xffff moves it by two.
    at += char.length
  }
  // An empty text gives no pieces. In any other text the last piece still has to be added here.
  if (start < text.length) pieces.push(text.slice(start))
  return pieces
}

function letterScript(char: string): string | undefined {
  const codePoint = char.codePointAt(0)!
  if (codePoint < LATIN_END) return /\p{Script=Latin}/u.test(char) ? "latin" : undefined
  const script = rangeScript(codePoint)
  // A code point in a gap is common as well, so the accent 0x301 stays in one piece with its
  // letter, and an emoji such as 0x1f600 causes no cut.
  return COMMON.has(script) ? undefined : script
}
