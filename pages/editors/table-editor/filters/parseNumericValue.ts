/** The number that a text holds, with points and commas as people write them in any country. */
export function parseNumericValue(text: string): number {
  const digits = text.replace(/[^\d.,]/g, "")
  const value = Number.parseFloat(withPoint(digits))
  return text.trim().startsWith("-") ? -Math.abs(value) : value
}

function withPoint(digits: string): string {
  const comma = digits.lastIndexOf(",")
  if (comma < 0) return digits
  const point = digits.lastIndexOf(".")
  if (point > comma) return digits.replaceAll(",", "")
  if (point >= 0) return digits.replaceAll(".", "").replace(",", ".")
  const isOnly = digits.indexOf(",") === comma
  // "1,234" has a thousand. "0,500" is a half: no number with thousands begins with 0.
  const partsThousands = digits.length - comma === 4 && !/^0*,/.test(digits)
  return isOnly && !partsThousands ? digits.replace(",", ".") : digits.replaceAll(",", "")
}
