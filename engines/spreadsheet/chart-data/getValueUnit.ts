/**
 * What stands beside the numbers of a format, such as "%", "€" or "kg". Nothing for plain numbers, and for what more
 * than one word stands beside.
 */
export function getValueUnit(formatCode: string | undefined): string | undefined {
  // Behind the first semicolon stands how negative numbers look.
  const [positive = ""] = (formatCode ?? "").split(";")
  const bare = positive.replaceAll(/"[^"]*"|\[[^\]]*\]|\\./g, "")
  if (bare.includes("%")) return "%"
  const [, currency] = /\[\$([^\]-]+)/.exec(positive) ?? []
  if (currency) return currency.trim()
  const [sign] = /[$€£¥₹]/.exec(positive.replaceAll(/\[[^\]]*\]/g, "")) ?? []
  if (sign) return sign
  const words = Array.from(positive.matchAll(/"([^"]*)"/g), ([, word]) => word!.trim())
  return words.length === 1 && words[0] !== "" ? words[0] : undefined
}
