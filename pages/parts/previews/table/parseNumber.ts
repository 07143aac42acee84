/**
 * A sign may stand before or after a currency: "-$5", "$-5". Commas part groups only, so "12,5" is none, and
 * neither is "0,500", which somebody may mean for a half.
 */
const numberPattern =
  /^([+-]?)[$€£¥]?([+-]?)((?:[1-9]\d{0,2}(?:,\d{2,3})*,\d{3}|\d+)(?:\.\d*)?|\.\d+)(e[+-]?\d+)?(%?)$/i

export function parseNumber(text: string): number | null {
  const match = numberPattern.exec(text)
  if (!match) return null
  const [, outerSign = "", innerSign = "", digits = "", exponent = "", percent] = match
  if (outerSign && innerSign) return null
  const value = Number(outerSign + innerSign + digits.replaceAll(",", "") + exponent)
  return percent ? value / 100 : value
}
