export interface ValueUnit {
  /** Such as "%", "€" or "kg". Days have none. */
  readonly sign?: string
  /** So many times as large as in their cells are numbers with it. */
  readonly factor?: number
  readonly isDay?: true
}

/** One piece of a format. What follows "_" or "*" only makes room, and is never written. */
const PIECE =
  /"(?<quoted>[^"]*)"|\\(?<escaped>.)|[_*].|\[\$(?<currency>[^\]-]*)[^\]]*\]|\[(?<elapsed>[hms]+)\]|\[[^\]]*\]|(?<code>[^"])/giu
const CURRENCY = /[$€£¥₹]/
/** A comma behind the last digit leaves out three digits, as in 12K for 12,345. */
const SHORTENED = /[0#?],+(?:[^0#?,]|$)/

/**
 * What stands beside the numbers of a format. Nothing for plain numbers, and for what more than one word stands beside.
 * Times, which are parts of a day in their cells, become hours or minutes.
 */
export function getValueUnit(formatCode: string | undefined): ValueUnit | undefined {
  // Behind the first semicolon stands how negative numbers look.
  const [positive = ""] = (formatCode ?? "").split(";")
  const pieces = Array.from(positive.matchAll(PIECE), ({ groups = {} }) => groups)
  const codes = pieces.map(({ code, elapsed }) => code ?? elapsed ?? " ").join("")
  if (codes.includes("%")) return { sign: "%", factor: 100 }
  if (/[dy]|mmm/i.test(codes)) return { isDay: true }
  if (/h/i.test(codes)) return { sign: "h", factor: 24 }
  if (/m.*s/i.test(codes)) return { sign: "min", factor: 1440 }
  const currency = pieces.find((piece) => piece["currency"]?.trim())?.["currency"]
  if (currency) return { sign: currency.trim() }
  const texts = pieces
    .map(({ quoted, escaped, code = "" }) => quoted ?? escaped ?? CURRENCY.exec(code)?.[0] ?? "\n")
    .join("")
  const [sign] = CURRENCY.exec(texts) ?? []
  if (sign) return { sign }
  const [word, ...others] = texts.split("\n").flatMap((text) => text.trim() || [])
  // It says how many digits are left out, and the chart writes all of them.
  return word && others.length === 0 && !SHORTENED.test(codes) ? { sign: word } : undefined
}
