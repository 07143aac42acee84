/** Letters that stand for days, months, years and hours in number formats, where a language has its own. */
const LETTERS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  de: { T: "D", J: "Y" },
  es: { A: "Y" },
  fi: { P: "D", K: "M", V: "Y", T: "H" },
  fr: { J: "D", A: "Y" },
  it: { G: "D", A: "Y" },
  nl: { J: "Y", U: "H" },
  pl: { R: "Y", G: "H" },
  pt: { A: "Y" }
}
/** Texts, characters after a backslash, what stands in brackets, and the halves of a day. */
const FIXED = /"[^"]*"|\\.|\[[^\]]*\]|AM\/PM|A\/P/gi
const COLOR = /^\[(?:black|blue|cyan|green|magenta|red|white|yellow)\]$/i
/** Not the blank before a fraction, as in "# ?/?". */
const SEPARATOR = /(?<=[#0?])[.,\s'’](?=[#0?])(?![#0?]+\/)/g

/** A number format as English writes it. Colours go: other languages have names of their own for them. */
export function translateFormatLetters(code: string, language: string): string {
  const letters = LETTERS[language] ?? {}
  const translate = (part: string): string =>
    part.replaceAll(/[A-Z]/gi, (letter) => {
      const found = letters[letter.toUpperCase()]
      return (letter === letter.toUpperCase() ? found : found?.toLowerCase()) ?? letter
    })
  return eachPart(code, translate, (fixed) => {
    if (!/^\[\p{L}+\]$/u.test(fixed) || COLOR.test(fixed)) return fixed
    const duration = translate(fixed)
    return /^\[(?:H+|M+|S+)\]$/i.test(duration) ? duration : ""
  })
}

export const translateFormatSeparators = (code: string, decimal: "." | ","): string =>
  eachPart(code, (part) =>
    part.replaceAll(SEPARATOR, (separator) => (separator === decimal ? "." : ","))
  )

function eachPart(
  code: string,
  change: (part: string) => string,
  changeFixed = (fixed: string): string => fixed
): string {
  let changed = ""
  let at = 0
  for (const { 0: fixed, index } of code.matchAll(FIXED)) {
    changed += change(code.slice(at, index)) + changeFixed(fixed)
    at = index + fixed.length
  }
  return changed + change(code.slice(at))
}

/** Such as "de-AT", and its sign before decimals. */
export interface AuthorsLanguage {
  readonly locale: string
  readonly decimal: string
}

/**
 * The format in `TEXT(A1,"TT.MM.JJJJ")` or `TEXT(A1,"#.##0,00")`: the file has it as its author wrote it, and each program
 * reads it in the language of whoever opens the file. Null for what means the same in English, or is English there, too.
 */
export function readAuthorsFormat(
  code: string,
  { locale, decimal }: AuthorsLanguage
): string | null {
  const bare = code.replaceAll(FIXED, "")
  if (/[#0?]/.test(bare)) {
    return isSeparatedAs(decimal, bare)
      ? translateFormatSeparators(code, decimal as "." | ",")
      : null
  }
  if (/^general/i.test(bare)) return null
  const english = translateFormatLetters(code, locale.split("-")[0]!)
  // Whoever opens the file reads names of months and days in their language, whatever the letters are.
  return english !== code || /m{3}|d{3}/i.test(bare) ? english : null
}

/** "#,##0" has thousands in English, and "0,00" decimals elsewhere. */
function isSeparatedAs(decimal: string, code: string): boolean {
  const last = Array.from(code.matchAll(SEPARATOR)).at(-1)
  if (!last) return false
  if (decimal !== ",") return /[\s'’]/.test(last[0]) || /[#0?][\s'’]##0\./.test(code)
  const isThousands = /^##0(?![#0?])/.test(code.slice(last.index + 1))
  return (last[0] === ",") !== isThousands
}
