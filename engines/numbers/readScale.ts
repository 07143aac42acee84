/** How many zeros a word stands for. Where languages disagree about one, it is read as in English. */
const words: Readonly<Record<string, number>> = Object.fromEntries(
  Object.entries({
    3: "thousand thousands tausend tsd",
    4: "万 萬 만",
    5: "lakh lakhs",
    6: "million millions millionen mio mln",
    7: "crore crores",
    8: "億 亿 억",
    9: "billion billions milliarde milliarden milliard milliards mrd bn",
    12: "trillion trillions billionen"
  }).flatMap(([zeros, names]) => names.split(" ").map((name) => [name, Number(zeros)]))
)
/** What these say depends: "5 m" is a length, "300 K" a temperature, "2 t" a weight. */
const behindDigits: Readonly<Record<string, number>> = { k: 3, K: 3, M: 6, B: 9 }
const besideMoney: Readonly<Record<string, number>> = { k: 3, m: 6, mn: 6, cr: 7, b: 9 }
const behindMoney: Readonly<Record<string, number>> = { ...besideMoney, t: 12 }

export interface Scale {
  readonly zeros: number
  /** Of the text that says so. */
  readonly length: number
}

/** What the text behind a number multiplies it by: "M" in "1.2M", "billion" in "3 billion people". */
export function readScale(after: string, hasCurrencyBefore: boolean): Scale {
  const [all = "", blank, word = ""] = /^(\s*)(\p{L}+)\.?/u.exec(after) ?? []
  const name = word.toLowerCase()
  const isBesideMoney = /^\s?\p{Sc}/u.test(after.slice(all.length))
  const zeros =
    lookUp(words, name) ??
    (blank === "" ? lookUp(behindDigits, word) : undefined) ??
    (hasCurrencyBefore ? lookUp(behindMoney, name) : undefined) ??
    (isBesideMoney ? lookUp(besideMoney, name) : undefined)
  return zeros === undefined ? { zeros: 0, length: 0 } : { zeros, length: all.length }
}

const lookUp = (table: Readonly<Record<string, number>>, name: string): number | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined
